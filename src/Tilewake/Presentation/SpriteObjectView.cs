using Loom.Drawing;
using Loom.Motion;

namespace Tilewake.Presentation;

/// <summary>A thing of the world that is shown by one sprite, in its colour and its material.</summary>
public abstract class SpriteObjectView(SpriteField sprites)
    : LinkableView<GameEntity>, IColorListener, IColorRemovedListener, IMaterialListener, IMaterialRemovedListener
{
    protected SpriteField Sprites => sprites;

    /// <summary>The number of the sprite in the <see cref="SpriteField"/>.</summary>
    protected int Id { get; private set; }
    protected ref FieldSprite Shown => ref sprites[Id];

    /// <summary>Creates the sprite of the entity.</summary>
    protected abstract int Add(GameEntity entity);

    protected override void Listen(GameEntity entity)
    {
        Id = Add(entity);
        entity.AddColorListener(this);
        entity.AddColorRemovedListener(this);
        entity.AddMaterialListener(this);
        entity.AddMaterialRemovedListener(this);
        Paint(entity.hasColor ? entity.color.Value : ColorOf(entity));
        Shown.Material = entity.GetMaterial();
    }

    protected override void Unlisten(GameEntity entity)
    {
        entity.RemoveColorListener(this);
        entity.RemoveColorRemovedListener(this);
        entity.RemoveMaterialListener(this);
        entity.RemoveMaterialRemovedListener(this);
    }

    protected override void InternalClear(GameEntity entity) => sprites.Remove(Id);

    protected void Move(Vector2 position) => sprites.Move(Id, position);
    protected void SetFar(Sprite? far, Sprite[]? sizes) => sprites.SetFar(Id, far, sizes);

    protected virtual void Paint(Color color) => Shown.Tint = color;

    /// <summary>The colour of an entity without the component Color.</summary>
    protected virtual Color ColorOf(GameEntity entity) => Color.white;

    public void OnColor(GameEntity entity, Color value) => Paint(value);
    public void OnColorRemoved(GameEntity entity) => Paint(ColorOf(entity));
    public void OnMaterial(GameEntity entity, Material value) => Shown.Material = value;
    public void OnMaterialRemoved(GameEntity entity) => Shown.Material = entity.GetMaterial();
}

/// <summary>The view of plants and buildings. Half of them are mirrored, and they can play an animation on the spot.</summary>
public abstract class StaticObjectView(SpriteField sprites) : SpriteObjectView(sprites), ISpriteListener, ICurrentAnimationListener
{
    protected Tween Animation;

    protected override void Listen(GameEntity entity)
    {
        base.Listen(entity);
        Shown.IsFlipped = entity.IsMirrored();
        entity.AddSpriteListener(this);
        entity.AddCurrentAnimationListener(this);
        if (entity.hasSprite) OnSprite(entity, entity.sprite.Value);
        if (entity.hasCurrentAnimation) OnCurrentAnimation(entity, entity.currentAnimation.Value);
    }

    protected override void Unlisten(GameEntity entity)
    {
        base.Unlisten(entity);
        entity.RemoveSpriteListener(this);
        entity.RemoveCurrentAnimationListener(this);
    }

    protected override void InternalClear(GameEntity entity)
    {
        Animation.Kill();
        base.InternalClear(entity);
    }

    public abstract void OnSprite(GameEntity entity, Sprite? value);
    public abstract void OnCurrentAnimation(GameEntity entity, string value);
}
