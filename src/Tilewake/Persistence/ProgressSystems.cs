using Tilewake.Frame;

namespace Tilewake.Persistence;

/// <summary>Loads the world that was played last. Without one, the generator makes a new world.</summary>
public sealed class InitializeProgressSystem(WorldContext world, IProgressService progress) : IInitializeSystem
{
    public void Initialize()
    {
        if (!world.isLoaded && progress.HasProgress()) progress.LoadProgress();
    }
}

/// <summary>Saves the world every five seconds, whether game time runs or not.</summary>
public sealed class SaveProgressSystem(ITimeProvider timeProvider, IProgressService progress) : IInitializeSystem, IEndOfFrameSystem
{
    const float SAVE_PROGRESS_TIME_INTERVAL = 5;

    float nextSaveTime = float.MaxValue;

    public void Initialize()
    {
        progress.Prepare();
        nextSaveTime = timeProvider.UnscaledTime + SAVE_PROGRESS_TIME_INTERVAL;
    }

    public void EndOfFrame()
    {
        if (timeProvider.UnscaledTime < nextSaveTime) return;
        nextSaveTime = timeProvider.UnscaledTime + SAVE_PROGRESS_TIME_INTERVAL;
        progress.SaveProgress();
    }
}
