namespace Loom.Trees;

public enum ETaskStatus { Failure, Success, Continue }

/// <summary>A tree of steps that is ticked once a frame and remembers where it stands.</summary>
public interface IBehaviourTree
{
    ETaskStatus Tick();
}
