using Loom.Drawing;

namespace Tilewake.Entities;

[Game(29)]
[Event("Game", 1, 3), Event("Game", 2, 4, EventKind.Removed)]
public sealed class ColorComponent : IComponent
{
    public Color Value;

    public override string ToString() => $"Color: {Value.ToRgbaHex()}";
}

/// <summary>The material that the sprite gets back when its MaterialComponent is removed.</summary>
[Game(30)]
[Event("Game", 7, 8)]
public sealed class DefaultMaterialComponent : IComponent
{
    public Material Value = null!;
}

/// <summary>The entity is to have a view; taking the flag away removes the view.</summary>
[Game(35)]
public sealed class InstantiatedComponent : IComponent
{
    public override string ToString() => "IsInstantiated";
}

/// <summary>
/// Set about once a second while somebody harvests this plant or eats of it. The plant shakes, the blow is seen and heard, and
/// InteractedAnimationSystem removes the flag again. On a corpse that is eaten it stays, and means nothing.
/// </summary>
[Game(36)]
public sealed class InteractedComponent : IComponent
{
    public override string ToString() => "IsInteracted";
}

[Game(47)]
[Event("Game", 99, 17)]
public sealed class LevelComponent : IComponent
{
    public int Index;

    public override string ToString() => $"Level: {Index}";
}

[Game(49)]
public sealed class MapPositionComponent : IComponent
{
    public Vector2Short Value;

    public override string ToString() => $"MapPosition: {Value}";
}

[Game(50)]
[Event("Game", 101, 19), Event("Game", 102, 20, EventKind.Removed)]
public sealed class MaterialComponent : IComponent
{
    public Material Value = null!;

    public override string ToString() => $"Material: {Value}";
}

[Game(51)]
[Event("Game", 106, 25)]
public sealed class ObjectTypeComponent : IComponent
{
    public EObjectType Value;

    public override string ToString() => $"ObjectType: {Value}";
}

[Game(61)]
[Event("Game", 109, 30)]
public sealed class SettlementComponent : IComponent
{
    [EntityIndex] public Uid Uid;

    public override string ToString() => $"Settlement: {Uid}";
}

[Game(62)]
[Event("Game", 111, 32)]
public sealed class SpriteComponent : IComponent
{
    public Sprite? Value;

    public override string ToString() => $"Sprite: {Value?.ToString() ?? "null"}";
}
