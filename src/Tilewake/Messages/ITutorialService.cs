using Loom.Trees;

namespace Tilewake.Messages;

/// <summary>One step of the tutorial.</summary>
public interface ITutorialStepFactory
{
    /// <summary>The number of the step, set by the service.</summary>
    int Index { get; set; }

    /// <summary>The keys of the step's text and picture end with it.</summary>
    string Name { get; }

    IBehaviourTree Create(TutorialEntity step);
}

public interface ITutorialService
{
    bool IsFirstStart();
    ITutorialStepFactory GetNextTutorialStepFactory(int previousStepIndex);
    bool IsLastStep(int stepIndex);
    void SaveCompleteTutorial();
    ITutorialStepFactory? GetFirstTutorialStep();
}
