namespace Tilewake.Living;

/// <summary>The only ways in which things come into the world, but for a save.</summary>
public static class GameExtensions
{
    public static GameEntity CreateObject(this GameContext context, EObjectType type)
    {
        var entity = context.CreateEntity();
        entity.AddUid(UidGenerator.Next());
        entity.AddObjectType(type);
        entity.isInstantiated = true;
        return entity;
    }

    public static GameEntity CreatePlant(this GameContext context, EObjectType type, Vector2Short tile)
    {
        var entity = context.CreateObject(type);
        entity.AddPosition(tile);
        entity.AddMapPosition(tile);
        entity.isPlant = true;
        return entity;
    }

    /// <summary>Changes nothing, and tells nobody, when the animation is the same already.</summary>
    public static void ReplaceAnimationIfNotEqual(this GameEntity entity, string animation)
    {
        if (!entity.hasCurrentAnimation || entity.currentAnimation.Value != animation) entity.ReplaceCurrentAnimation(animation);
    }
}
