namespace Tilewake.Ui.Framework;

public interface ISceneService
{
    /// <summary>The progress of the latest loading; null before the first one.</summary>
    IProgressable? Current { get; }

    IProgressable LoadGameFromSplash();
}

public interface IProgressable
{
    float Progress { get; }
}
