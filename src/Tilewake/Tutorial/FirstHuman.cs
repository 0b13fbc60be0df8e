using Loom.Motion;
using Loom.Trees.Steps;
using Loom.Ui;
using Tilewake.Living;
using Tilewake.Presentation;
using Tilewake.Progression;
using Tilewake.Ui.Screens;
using Tilewake.World;

namespace Tilewake.Tutorial;

/// <summary>Whom a new player puts into his world: a place for him, and the energy that he gives.</summary>
public sealed class FirstHuman(GameContext game, DailyEnergyContext dailyEnergy, ISceneCamera camera, IMapEntityHolder tiles,
    IMapMath math, IAllowForMovingService moving, IDailyEnergyViewRectTransformHolder view, Tweens tweens)
{
    const int Energy = 3;
    const float LookTime = 0.6f;

    // So near that his face can be seen
    const float CameraSize = 11;

    readonly Group<GameEntity> units = game.GetGroup(GameMatcher.Unit);
    readonly Group<GameEntity> houses = game.GetGroup(GameMatcher.AllOf(GameMatcher.Building, GameMatcher.Settlement));
    Tween look;

    public GameEntity? Find()
    {
        foreach (var unit in units)
            if (unit is { isDead: false, hasObjectType: true } && unit.objectType.Value == EObjectType.Human) return unit;
        return null;
    }

    /// <summary>His people have a house, or a scaffold for one.</summary>
    public bool HasHouse => houses.count > 0;

    /// <summary>He waits as long as a step runs.</summary>
    public StepNode Hold(StepNode step)
    {
        IBrain? brain = null;
        return new Around(() =>
        {
            brain = Find() is { hasBrain: true } human ? human.brain.Value : null;
            brain?.SetStop(true);
        }, step, () => brain?.SetStop(false));
    }

    /// <summary>The part of the screen over which no panel lies.</summary>
    public UiNode FreeView => view.RectTransform;

    Vector2 MiddleOfView => camera.ScreenToWorldPoint(FreeView.Root!.ToScreen(FreeView.Rect.center));

    /// <summary>The hand points at the middle of the free view: nobody is to be told to put a human into the sea.</summary>
    public void LookAtLand()
    {
        var here = MiddleOfView.ToVector2Short();
        if (moving.CanMove(EObjectType.Human, here)) LookAt(MiddleOfView);
        else if (math.FindClosest(here, tiles.Entities, tile => moving.CanMove(EObjectType.Human, tile)) is { IsEmpty: false } land)
            LookAt(land.tilePosition);
    }

    public void LookAtHim()
    {
        if (Find() is { } human) LookAt(human.position.Value);
    }

    void LookAt(Vector2 place)
    {
        if (look.IsAlive) return;
        var (position, size) = (camera.Position, camera.Size);
        look = tweens.Start(LookTime, way =>
        {
            camera.Size = Math.Min(size, float.Lerp(size, CameraSize, way));
            camera.Position = Vector2.Lerp(position, place - (MiddleOfView - camera.Position), way);
        });
    }

    /// <summary>A bubble that waits as long as he lives.</summary>
    public void GiveEnergy()
    {
        if (Find() is { } human) dailyEnergy.CreateBubble(Energy, human.uid.Value, float.MaxValue);
    }

    public bool HasEnergy => Find() is { } human && dailyEnergy.GetEntitiesWithOwner(human.uid.Value).Count > 0;

    /// <summary>Only a bubble whose owner is in sight can be collected.</summary>
    public Button? FindBubble()
    {
        if (Find() is not { } human) return null;
        foreach (var bubble in dailyEnergy.GetEntitiesWithOwner(human.uid.Value))
        {
            if (!bubble.isScreenOverlay) LookAtHim();
            if (bubble is { hasLink: true, isCollected: false }) return (bubble.link.Value as BubbleItemView)?.BubbleButton;
        }
        return null;
    }

    /// <summary>From now on others give energy too.</summary>
    public void EnableEnergy() => dailyEnergy.isSpawnEnabled = true;
}
