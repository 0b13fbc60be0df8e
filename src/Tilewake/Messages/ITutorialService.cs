using Loom.Trees;

namespace Tilewake.Messages;

/// <summary>One step of the tour.</summary>
public interface ITutorialStepFactory
{
    /// <summary>Its place in the tour, given by the service.</summary>
    int Index { get; set; }

    /// <summary>Also the end of the keys of its text and its picture.</summary>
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
