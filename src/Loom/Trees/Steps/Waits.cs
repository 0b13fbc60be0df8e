using Loom.Frames;

namespace Loom.Trees.Steps;

/// <summary>Lets some updates pass. Not in use.</summary>
public sealed class Wait(int updates = 1) : AStepAction
{
    int left;

    protected override void OnStart() => left = updates;
    protected override ETaskStatus OnUpdate() => left-- > 0 ? ETaskStatus.Continue : ETaskStatus.Success;
}

/// <summary>Lets seconds of game time pass.</summary>
public sealed class CustomWaitTime(Clock clock, float seconds = 1) : AStepAction
{
    // Adding up frame times gives rounding errors, so a little early counts as on time
    const double Tolerance = 1e-4;

    double left;

    protected override void OnStart() => left = seconds - Tolerance;

    // Counts down, since the time of the clock starts again with each world
    protected override ETaskStatus OnUpdate()
    {
        if (left <= 0) return ETaskStatus.Success;
        left -= clock.DeltaTime;
        return ETaskStatus.Continue;
    }
}

/// <summary>Updates its child every so many seconds until it succeeds. Not in use.</summary>
public sealed class RepeatAfterTimeUntilSuccess(Clock clock, float seconds, StepNode child) : StepNode
{
    const float Tolerance = 1e-4f;

    float passed;

    public override ETaskStatus Update()
    {
        passed += clock.DeltaTime;
        if (passed < seconds - Tolerance) return ETaskStatus.Continue;
        passed = 0;
        return child.Update() == ETaskStatus.Success ? ETaskStatus.Success : ETaskStatus.Continue;
    }

    public override void End()
    {
        passed = 0;
        child.End();
    }
}
