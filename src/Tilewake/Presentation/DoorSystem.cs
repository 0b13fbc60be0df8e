using Loom.Drawing;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>
/// Shows units that walk through the doors of houses. In the simulation they vanish beside a house, and appear again in the middle of it.
/// </summary>
public sealed class DoorSystem(SpriteField sprites, UnitSprites looks, GameContext game, IBuildingParametersDatabase buildings, IMap map,
    ITimeProvider timeProvider) : IExecuteSystem, IResetable
{
    // Units that come out walk faster than those that go in, since the simulation has moved them on already. Distances are in tiles
    const float InSpeed = 2.2f, OutSpeed = 2.8f, ShadeTime = 0.3f, InFront = 0.6f, BesideWall = 0.3f, Depth = 2;

    // How much higher a unit is drawn in the dark of a door, in art pixels
    const int Threshold = 3;

    static readonly Color dark = new(0.28f, 0.24f, 0.38f);

    /// <summary>A unit on its way through a door.</summary>
    /// <param name="Sprite">Shows the unit in place of the sprite of its view.</param>
    /// <param name="HalfWidth">How far to the side of the door a unit can walk past the house.</param>
    /// <param name="Leaving">The unit that comes out; null for one that goes in.</param>
    /// <param name="Hidden">The sprite of its view, which is not seen until the walker has caught up with it.</param>
    sealed record Walker(int Sprite, Sprite[][] Looks, Color Tint, Vector2 Door, float HalfWidth, GameEntity? Leaving, int Hidden)
    {
        /// <summary>The corners that it still has to pass.</summary>
        public readonly Queue<Vector2> Way = new();

        /// <summary>How deep it is in the dark of the door, from 0 to 1.</summary>
        public float Shade;

        /// <summary>Whether a unit that comes out has got its way round the house.</summary>
        public bool KnowsWay;
    }

    readonly List<Walker> walkers = [];

    /// <summary>A unit that has just appeared in a house where it belongs comes out of the door.</summary>
    /// <param name="shown">The sprite of its view.</param>
    public void Leave(GameEntity unit, int shown)
    {
        var tile = unit.position.Value.RoundVector2Short();
        // A unit that has just appeared stands exactly on the middle of a tile. One that walks hardly ever does
        bool hasAppeared = unit.position.Value == tile;
        if (!hasAppeared || !map.RectPoints.Contains(tile)) return;
        if (game.GetEntityWithUid(map.PlacedOnTile.Get(tile)) is not { } house || !Belongs(unit, house)) return;
        if (Add(unit, house, DoorOf(house), sprites[shown], unit, shown) is not { } walker) return;
        walker.Shade = 1;
        walker.Way.Enqueue(walker.Door - new Vector2(0, InFront));
        sprites[shown].Scale = 0;
        sprites[walker.Sprite].Scale = 0;
    }

    /// <summary>A unit that has just vanished into a house in the simulation walks in.</summary>
    /// <param name="shown">The sprite of its view, which is about to go.</param>
    public void Enter(GameEntity unit, in FieldSprite shown)
    {
        if (unit.isDead || HouseOf(unit) is not { } house || Add(unit, house, shown.Position, shown) is not { } walker) return;
        foreach (var corner in WayRound(walker, shown.Position).Reverse()) walker.Way.Enqueue(corner);
        walker.Way.Enqueue(walker.Door);
    }

    /// <summary>Whether this sprite is hidden because its unit is still coming out.</summary>
    public bool IsLeaving(int shown) => Find(shown) >= 0;

    /// <summary>Whether a sprite shows the unit whose view has this hidden sprite.</summary>
    public bool StandsFor(int sprite, int hidden) =>
        walkers.Exists(walker => walker.Leaving is not null && walker.Hidden == hidden && walker.Sprite == sprite);

    /// <summary>Shows the unit where it is in the simulation.</summary>
    public void Stop(int shown)
    {
        int index = Find(shown);
        if (index >= 0) End(index);
    }

    int Find(int shown) => walkers.FindIndex(walker => walker.Leaving is not null && walker.Hidden == shown);

    // The house that a unit has just entered. A worker is inside it. A settler who becomes a soldier there is destroyed, since the soldier
    // is a new unit; the house was his target
    GameEntity? HouseOf(GameEntity unit) => unit.hasInside ? game.GetEntityWithUid(unit.inside.Uid)
        : unit is { isDestroyed: true, hasAction: true, action.Value: EActionType.MoveToGameEntity, hasTarget: true }
            ? game.GetEntityWithUid(unit.target.Uid) : null;

    static bool Belongs(GameEntity unit, GameEntity house) => unit.hasOwner ? unit.owner.Uid == house.uid.Value
        : unit.hasSettlement && house.hasSettlement && unit.settlement.Uid == house.settlement.Uid;

    // All houses that units enter have their door in the middle. One art pixel to the south, so that the unit is drawn in front of the wall
    Vector2 DoorOf(GameEntity house) =>
        house.position.Value + buildings.Get(house.objectType.Value).Foot - new Vector2(0, 1 / IGround.ArtPixels);

    Walker? Add(GameEntity unit, GameEntity house, Vector2 place, in FieldSprite shown, GameEntity? leaving = null, int hidden = 0)
    {
        if (house is not { isBuilding: true, isTileCover: false, hasSprite: true, sprite.Value: { } picture }) return null;
        int id = sprites.Copy(shown, place);
        sprites[id].Sunk = 0;
        Sprite[][] walks = [.. Enum.GetValues<ELookDirection>().Select(way => looks.Walk(unit, way))];
        float halfWidth = picture.Size.x / IGround.ArtPixels / 2 + BesideWall;
        var walker = new Walker(id, walks, shown.Tint, DoorOf(house), halfWidth, leaving, hidden);
        walkers.Add(walker);
        Turn(walker, -Vector2.UnitY);
        return walker;
    }

    // The corners between the door and a place on the way round the house, so that no unit walks through its walls
    static IEnumerable<Vector2> WayRound(Walker walker, Vector2 place)
    {
        var front = walker.Door - new Vector2(0, InFront);
        yield return front;
        if (place.Y <= front.Y) yield break;
        float aside = place.X - front.X, beside = Math.Max(Math.Abs(aside), walker.HalfWidth) * (aside < 0 ? -1 : 1);
        yield return front + new Vector2(beside, 0);
        if (beside != aside) yield return new(front.X + beside, place.Y);
    }

    public void Execute()
    {
        for (int i = walkers.Count - 1; i >= 0; i--)
            if (walkers[i].Leaving is { } unit ? ComeOut(walkers[i], unit) : GoIn(walkers[i])) End(i);
    }

    // GoIn, ComeOut, Approach and Shade return true when they are done
    bool GoIn(Walker walker)
    {
        if (!walker.Way.TryPeek(out var corner)) return Shade(walker, 1);
        if (Approach(walker, corner, InSpeed)) walker.Way.Dequeue();
        return false;
    }

    bool ComeOut(Walker walker, GameEntity unit)
    {
        // A unit that fights, works or dies is shown at once where it is in the simulation
        if (unit.isDead || unit.currentAnimation.Value is AnimationKeys.ATTACK or AnimationKeys.INTERACTING) return true;
        if (walker.Shade == 1 && IsEntered(walker.Door)) return false;
        ref var shown = ref sprites[walker.Sprite];
        shown.Scale = 1;
        shown.Material = sprites[walker.Hidden].Material;
        Shade(walker, -1);
        if (IsInside(walker)) return false;
        var place = sprites[walker.Hidden].Position;
        if (walker.Way.TryPeek(out var corner))
        {
            if (Approach(walker, corner, OutSpeed)) walker.Way.Dequeue();
        }
        else if (walker.KnowsWay) return Approach(walker, place, OutSpeed);
        // The unit waits in front of the door until it has left the house in the simulation, too
        else if (Math.Abs(place.X - walker.Door.X) > walker.HalfWidth || place.Y < walker.Door.Y || place.Y > walker.Door.Y + Depth)
        {
            walker.KnowsWay = true;
            foreach (var next in WayRound(walker, place)) walker.Way.Enqueue(next);
        }
        else shown.Frames = looks.Wait(unit);
        return false;
    }

    // Whether a unit is going in through this door. One that comes out lets it pass first
    bool IsEntered(Vector2 door)
    {
        foreach (var walker in walkers)
            if (walker.Leaving is null && walker.Door == door) return true;
        return false;
    }

    bool Approach(Walker walker, Vector2 goal, float speed)
    {
        var from = sprites[walker.Sprite].Position;
        float reach = speed * timeProvider.DeltaTime;
        var way = goal - from;
        bool isNear = way.LengthSquared() <= reach * reach;
        if (!isNear) Turn(walker, way);
        sprites.Move(walker.Sprite, isNear ? goal : from + Vector2.Normalize(way) * reach);
        return isNear;
    }

    void Turn(Walker walker, Vector2 way)
    {
        var look = MoveUtils.GetLookDirection(way);
        ref var sprite = ref sprites[walker.Sprite];
        sprite.Frames = walker.Looks[(int)look];
        sprite.IsFlipped = look == ELookDirection.Left;
    }

    static bool IsInside(Walker walker) => walker.Shade > 0.5f;

    // Makes the unit darker in the door, or lighter if the way is -1. Done when it is as dark as it gets
    bool Shade(Walker walker, int way)
    {
        walker.Shade = Math.Clamp(walker.Shade + way * timeProvider.DeltaTime / ShadeTime, 0, 1);
        // Further inside, the unit is drawn a little higher, darker and more transparent
        ref var sprite = ref sprites[walker.Sprite];
        sprite.Offset = new(0, Threshold * walker.Shade);
        sprite.Tint = Color.Lerp(walker.Tint, dark, walker.Shade).WithAlpha(Math.Min(1, 2 - 2 * walker.Shade));
        sprite.Shadow = IsInside(walker) ? Shadow.None : Shadow.Round;
        return walker.Shade == 1;
    }

    void End(int index)
    {
        var walker = walkers[index];
        walkers.RemoveAt(index);
        sprites.Remove(walker.Sprite);
        if (walker.Leaving is not null) sprites[walker.Hidden].Scale = 1;
    }

    public void Reset()
    {
        for (int i = walkers.Count - 1; i >= 0; i--) End(i);
    }
}
