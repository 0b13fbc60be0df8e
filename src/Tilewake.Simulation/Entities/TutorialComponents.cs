/*
 * Declares the data and markers that entities of the Tutorial context carry. Classes without a
 * field speak by their presence alone, and those with Unique are meant for one entity at a time.
 */
using Loom.Trees;

namespace Tilewake.Entities;

[Tutorial(1)]
public sealed class CompletedComponent : IComponent;

[Tutorial(2)]
public sealed class LastStepComponent : IComponent;

[Tutorial(3)]
public sealed class StartedComponent : IComponent;

[Tutorial(4)]
public sealed class StepBehaviourComponent : IComponent
{
    /// <summary>
    /// Null until set, so whoever adds the component must supply the tree.
    /// </summary>
    public IBehaviourTree Tree = null!;
}

[Tutorial(5)]
public sealed class StepIndexComponent : IComponent
{
    [Parameter("step_index")] public int Value;
}

[Tutorial(6)]
public sealed class StepNameComponent : IComponent
{
    [Parameter("step_name")] public string Name = null!;
}

[Tutorial(7), Unique]
public sealed class FirstStartComponent : IComponent;

[Tutorial(8), Unique]
public sealed class StepComponent : IComponent;
