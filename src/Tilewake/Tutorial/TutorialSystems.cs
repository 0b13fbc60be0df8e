using R3;
using Serilog;
using Tilewake.Frame;
using Tilewake.Messages;
using Tilewake.Persistence;
using Tilewake.World;

namespace Tilewake.Tutorial;

public static class TutorialExtensions
{
    public static TutorialEntity CreateTutorialStep(this TutorialContext context, ITutorialStepFactory factory)
    {
        var step = context.CreateEntity();
        step.AddStepIndex(factory.Index);
        step.AddStepName(factory.Name);
        step.AddStepBehaviour(factory.Create(step));
        step.isStep = true;
        return step;
    }
}

public sealed class InitializeTutorialSystem(TutorialContext tutorial, ITutorialService service) : IInitializeSystem
{
    public void Initialize() => tutorial.isFirstStart = service.IsFirstStart();
}

/// <summary>Runs the steps of the tutorial one after the other. An error in a step ends the tutorial, but never the game.</summary>
public sealed class TutorialExecuteSystem(TutorialContext tutorial, ITutorialService service, TutorialTasks tasks,
    ITechnologiesState technologies, IBalanceState balance, FirstHuman human) : IInitializeSystem, IExecuteSystem, IDisposeSystem
{
    IDisposable learning = Disposable.Empty;

    public void Initialize()
    {
        if (!tutorial.isFirstStart || service.GetFirstTutorialStep() is not { } first) return;
        tutorial.CreateTutorialStep(first);
        // The tutorial counts as done once the player has learned a technology, even if he quits before its end
        learning = technologies.LearnedObservable.Take(1).Subscribe(_ =>
        {
            // balance also holds the technology, and is saved first: if the game is killed in between, the tutorial must not count as done
            // without it
            balance.PersistImmediate();
            service.SaveCompleteTutorial();
        });
        Analytics.Event("tutorial", "start");
    }

    public void Execute()
    {
        if (tutorial.stepEntity is not { } step) return;
        try { Execute(step); }
        catch (Exception e)
        {
            Log.Error(e, "[TutorialExecuteSystem] The tutorial ends at the step {Step}", step.stepName.Name);
            human.EnableEnergy();
            Dispose();
        }
    }

    void Execute(TutorialEntity step)
    {
        if (step.isCompleted)
        {
            if (GoOn(step) is not { } next) return;
            step = next;
        }
        if (!step.isStarted)
        {
            step.isStarted = true;
            Tell(step, "start");
        }
        step.stepBehaviour.Tree.Tick();
    }

    TutorialEntity? GoOn(TutorialEntity done)
    {
        done.isStep = false;
        done.isDestroyed = true;
        Tell(done, "finish");
        if (done.isLastStep)
        {
            tasks.Leave();
            return null;
        }
        var factory = service.GetNextTutorialStepFactory(done.stepIndex.Value);
        var next = tutorial.CreateTutorialStep(factory);
        next.isLastStep = service.IsLastStep(factory.Index);
        return next;
    }

    static void Tell(TutorialEntity step, string what) =>
        Analytics.Event("tutorial", ("step_" + step.stepIndex.Value, new Dictionary<string, object> { [step.stepName.Name] = what }));

    /// <summary>Ends the current step when the world ends, so that nothing of it stays on the screen.</summary>
    public void Dispose()
    {
        if (tutorial.stepEntity is { } step)
        {
            (step.stepBehaviour.Tree as IDisposable)?.Dispose();
            step.isStep = false;
            step.isDestroyed = true;
        }
        human.Release();
        learning.Dispose();
        tasks.Leave();
    }
}

/// <summary>Removes trees in the middle of the map to make room for the first village.</summary>
public sealed class RemoveTreeForTutorialSystem(TutorialContext tutorial, GameContext game, IRandomProvider random, IMap map)
    : IInitializeSystem
{
    const float Radius = 16, Removed = 0.9f;

    public void Initialize()
    {
        // In a loaded world the player may have planted the trees himself
        if (!tutorial.isFirstStart || map.IsLoaded) return;
        foreach (var entity in game.GetGroup(GameMatcher.AllOf(GameMatcher.ObjectType, GameMatcher.Position)).GetEntities())
        {
            if (Vector2.DistanceSquared(entity.position.Value, map.Rect.center) > Radius * Radius || random.Value > Removed) continue;
            if (entity.objectType.Value is not (EObjectType.Bush or EObjectType.Tree)) continue;
            if (entity.hasMapPosition) entity.RemoveMapPosition();
            entity.isDestroyed = true;
        }
    }
}

public sealed class SaveCompleteTutorialSystem(TutorialContext tutorial, ITutorialService service)
    : ReactiveSystem<TutorialEntity>(tutorial, TutorialMatcher.Completed)
{
    protected override bool Filter(TutorialEntity entity) => entity is { isCompleted: true, isLastStep: true };

    protected override void Execute(TutorialEntity entity)
    {
        service.SaveCompleteTutorial();
        Analytics.Event("tutorial", "finish");
    }
}
