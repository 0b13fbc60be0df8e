namespace Tilewake.Living;

public interface IAnimationService
{
    string GetAnimation(GameEntity entity);
    void UpdateAnimation(GameEntity entity);
}

/// <summary>How a kind of unit shows what it is doing.</summary>
public interface IChangeAnimationByTaskStrategy
{
    EObjectType ObjectType { get; }
    string GetAnimation(ETaskType task, GameEntity entity);
}

public abstract class AChangeAnimationByTaskStrategy(EObjectType objectType) : IChangeAnimationByTaskStrategy
{
    public EObjectType ObjectType => objectType;

    public virtual string GetAnimation(ETaskType task, GameEntity entity) => task switch
    {
        ETaskType.Walking => AnimationKeys.MOVING,
        ETaskType.Attacking => AnimationKeys.ATTACK,
        ETaskType.Harvesting => AnimationKeys.INTERACTING,
        _ => AnimationKeys.IDLE,
    };
}

/// <summary>For all units without a strategy of their own.</summary>
public sealed class DefaultChangeAnimationByTaskStrategy() : AChangeAnimationByTaskStrategy(EObjectType.None);

/// <summary>Humans use the animation of interacting for building work, too.</summary>
public sealed class HumanChangeAnimationByTaskStrategy() : AChangeAnimationByTaskStrategy(EObjectType.Human)
{
    public override string GetAnimation(ETaskType task, GameEntity entity) =>
        task is ETaskType.Construct or ETaskType.PlaceFoundation or ETaskType.WalkwayMaking or ETaskType.GardenBedMaking
            ? AnimationKeys.INTERACTING : base.GetAnimation(task, entity);
}

public sealed class AnimationService(IEnumerable<IChangeAnimationByTaskStrategy> strategies) : IAnimationService
{
    // By the number of the type: an enumeration as key would be boxed in each call until the JIT has optimised the dictionary
    readonly Dictionary<int, IChangeAnimationByTaskStrategy> byType = strategies.ToDictionary(s => (int)s.ObjectType);

    public string GetAnimation(GameEntity entity) => byType.GetValueOrDefault((int)entity.objectType.Value, byType[(int)EObjectType.None])
        .GetAnimation(entity.hasTask ? entity.task.Value : ETaskType.None, entity);

    public void UpdateAnimation(GameEntity entity) => entity.ReplaceAnimationIfNotEqual(GetAnimation(entity));
}
