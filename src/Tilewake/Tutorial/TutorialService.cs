using Tilewake.Messages;
using Tilewake.Persistence;

namespace Tilewake.Tutorial;

/// <summary>Knows the order of the tour, and whether the player has taken it.</summary>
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

    // Whatever is in the file: who has taken the tour once is not to take it again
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
