/*
 * Checks how water units are drawn by reading the sprites that the game leaves in the SpriteField
 * after each frame. Each test builds its own map and fixture, stops the brain of its unit so that
 * it stays where it is put, then moves it by hand and runs frames before looking. Sprites are
 * found by the start of the name of their first picture.
 */
using Loom.Drawing;
using Tilewake.Presentation;

namespace Tilewake.Tests.Presentation;

public sealed class SwimmingTests : IDisposable
{
    public void Dispose() => ResourceSubstitute.Clear();

    [Fact]
    public void The_ring_goes_with_the_swimmer_and_never_lies_on_land()
    {
        Mock.MapWithSize(32, ETileType.ShallowWater);
        using var fixture = new GameFixture().Enter();
        var tiles = fixture.Get<IMapEntityHolder>();
        var map = fixture.Get<IMapService>();
        var sprites = fixture.Get<SpriteField>();
        // A column of rock right beside the swimmer. Tile 16 begins at x = 15.5, which is the
        // limit for the ring below.
        for (int y = 0; y < 32; y++) map.UpdateTileType(tiles.GetEntity(16, y), ETileType.Rock);
        fixture.Get<IUnitService>().Spawn(EObjectType.Wolf, new(15, 15), 0);
        fixture.Run(60);
        var wolf = fixture.Get<GameContext>().GetEntities().Single(unit => unit.isUnit);
        wolf.brain.Value.SetStop(true);
        // SpriteField has room for 256 sprites from the start
        FieldSprite? find(string look) => Enumerable.Range(0, 256).Select(i => (FieldSprite?)sprites[i])
            .FirstOrDefault(sprite => sprite?.Frames is [var picture, ..] && picture.Name.StartsWith(look, StringComparison.Ordinal));

        wolf.ReplacePosition(new(15, 15));
        fixture.Run(2);
        wolf.ReplaceLook(ELookDirection.Up);
        wolf.ReplaceCurrentAnimation(AnimationKeys.ATTACK);
        float farthest = 0;
        for (int i = 0; i < 15; i++)
        {
            fixture.Run(1);
            var body = find("wolf")!.Value;
            var ring = find("ripple")!.Value;
            farthest = Math.Max(farthest, Math.Abs(body.Position.Y - 15));
            Assert.InRange(Vector2.Distance(body.Position, ring.Position), 0, 0.1f);
            // The part of the picture right of its pivot, turned from pixels into tiles, gives the
            // right edge of the ring. It may touch the rock but not cover it.
            Assert.True(ring.Position.X + (ring.Frames![0].Size.x - ring.Frames[0].Pivot.X) / IGround.ArtPixels <= 15.5f);
        }
        // Proves that the attack did carry the body away from its place. Otherwise a ring that
        // stands still would pass as well.
        Assert.True(farthest > 0.2f);

        // Close to land in the south the wolf is shown on land, though it still swims in the simulation
        map.UpdateTileType(tiles.GetEntity(15, 14), ETileType.Rock);
        // At 14.6 the wolf is still on water tile 15, which reaches down to 14.5, but only a tenth
        // of a tile from the rock.
        wolf.ReplacePosition(new(15, 14.6f));
        fixture.Run(20);
        Assert.True(wolf.isSwimming);
        Assert.Null(find("ripple"));
        Assert.Equal(0, find("wolf")!.Value.Sunk);
    }

    [Fact]
    public void Fish_swim_under_boats()
    {
        Mock.MapWithSize(32, ETileType.Ocean);
        using var fixture = new GameFixture().Enter();
        var sprites = fixture.Get<SpriteField>();
        fixture.Run(30);
        var place = fixture.Get<GameContext>().GetEntities().Single(entity => entity.isBuilding).position.Value;
        // Keeps the index and not the sprite, since the scale is changed in the field itself
        // further down.
        int fish = Enumerable.Range(0, 256).Single(i => sprites[i].Frames is [var picture, ..]
            && picture.Name.StartsWith("fish-place", StringComparison.Ordinal));
        GameEntity? boat = null;
        fixture.Get<IUnitService>().Spawn(EObjectType.FishingBoat, place.RoundVector2Short(), 0, spawned => boat = spawned);
        fixture.Run(60);
        boat!.brain.Value.SetStop(true);
        // How many pixels of the boat are seen
        int seen() => Enumerable.Range(0, 32 * 32).Count(i => boat.link.Value is UnitView view && view.IsShownBy(
            sprites.At(boat.position.Value + new Vector2(i % 32 - 16, i / 32 - 16) / IGround.ArtPixels, IGround.ArtPixels)));

        foreach (float north in (float[])[0.5f, 0.25f, 0, -0.5f])
        {
            boat.ReplacePosition(place + new Vector2(0.5f, north));
            fixture.Run(1);
            int overFish = seen();
            // With the fish scaled to nothing, the same count means that they hid no pixel of the
            // boat. The check for zero rules out that the boat wasn't seen at all.
            sprites[fish].Scale = 0;
            Assert.Equal(seen(), overFish);
            Assert.NotEqual(0, overFish);
            sprites[fish].Scale = 1;
        }
    }
}
