namespace Loom.Trees;

public enum TreeStatus { Failure, Success, Running }

/// <summary>A tree of steps that is ticked once a frame and remembers where it stands.</summary>
public interface IBehaviourTree
{
    TreeStatus Tick();
}
