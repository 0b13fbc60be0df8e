using Tilewake.Messages;
using Tilewake.Persistence;

namespace Tilewake.Tutorial;

/// <summary>Lists the steps of the tutorial in order, and stores whether the player has done it.</summary>
public sealed class TutorialService : ITutorialService
{
    readonly IAppVersionService versions;
    readonly IDao<TutorialDto> dao;
    readonly ITutorialStepFactory[] steps;

    public TutorialService(IAppVersionService versions, IDao<TutorialDto> dao, IEnumerable<ITutorialStepFactory> steps)
    {
        this.versions = versions;
        this.dao = dao;
        this.steps = [.. steps];
        foreach (var (i, step) in this.steps.Index()) step.Index = i;
    }

    // The content of the file doesn't matter: even a damaged one means that the player has done the tutorial
    public bool IsFirstStart() => !dao.Exists();

    public ITutorialStepFactory? GetFirstTutorialStep() => steps.FirstOrDefault();

    public ITutorialStepFactory GetNextTutorialStepFactory(int previousStepIndex)
    {
        int at = Array.FindIndex(steps, step => step.Index == previousStepIndex);
        return at < 0 ? throw new InvalidOperationException("[TutorialService] No tutorial steps") : steps[at + 1];
    }

    public bool IsLastStep(int stepIndex) => steps[^1].Index == stepIndex;
    public void SaveCompleteTutorial() => dao.Save(new(versions.GetVersion()));
}
