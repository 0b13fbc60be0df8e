using Loom.Ui;
using Tilewake.Living;
using Tilewake.Progression;
using Tilewake.Ui.Screens;
using Tilewake.World;

namespace Tilewake.Tutorial;

/// <summary>The human that a new player creates during the tutorial: a place for him, and the energy that he gives.</summary>
public sealed class FirstHuman(GameContext game, DailyEnergyContext dailyEnergy, TutorialCamera camera, IMapEntityHolder tiles,
    IMapMath math, IAllowForMovingService moving, ITileLayersService layers)
{
    readonly Group<GameEntity> units = game.GetGroup(GameMatcher.Unit);
    Uid held;
    IBrain? brain;

    public GameEntity? Find()
    {
        foreach (var unit in units)
            if (unit is { isDead: false, hasPosition: true, hasObjectType: true, objectType.Value: EObjectType.Human }) return unit;
        return null;
    }

    /// <summary>
    /// Stops his brain, as soon as he is there, until <see cref="Release"/>. Since he can't eat or flee, and the player may take his time,
    /// nothing harms him meanwhile.
    /// </summary>
    public void Hold()
    {
        if (brain is not null || Find() is not { hasBrain: true } human) return;
        held = human.uid.Value;
        brain = human.brain.Value;
        brain.SetStop(true);
        human.isSafe = true;
    }

    public void Release()
    {
        brain?.SetStop(false);
        brain = null;
        if (game.GetEntityWithUid(held) is { } human) human.isSafe = false;
    }

    /// <summary>
    /// The tutorial's hand points at the middle of the free view, so the camera moves until land lies there on which a human can stand.
    /// </summary>
    public void LookAtLand()
    {
        var here = camera.MiddleOfView.ToVector2Short();
        if (IsLand(tiles.GetEntityOrEmpty(here))) camera.LookAt(camera.MiddleOfView);
        else if (math.FindClosest(here, tiles.Entities, IsLand) is { IsEmpty: false } land) camera.LookAt(land.tilePosition);
    }

    // CanMove also allows shallow water, since humans wade through it. The first human should stand on dry land
    bool IsLand(MapEntity tile) => moving.CanMove(EObjectType.Human, tile) && !layers.IsWaterLayer(tile.tileType);

    public void LookAtHim()
    {
        if (Find() is { } human) camera.LookAt(human.position.Value);
    }

    /// <summary>Creates a bubble of energy that stays as long as the human lives.</summary>
    public void GiveEnergy(int energy)
    {
        if (Find() is { } human) dailyEnergy.CreateBubble(energy, human.uid.Value, float.MaxValue);
    }

    public bool HasEnergy => Find() is { } human && dailyEnergy.GetEntitiesWithOwner(human.uid.Value).Count > 0;

    /// <summary>
    /// Finds the button of the human's bubble. It can only be collected on the screen, so the camera moves to the human if necessary.
    /// </summary>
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

    /// <summary>From now on other units give energy too.</summary>
    public void EnableEnergy() => dailyEnergy.isSpawnEnabled = true;
}
