/*
 * Kills, drops, burns and fells things in a headless game and reads from the SpriteField which
 * pictures are shown, how high they hang and how deep they have sunk. Tests call Open for a map of
 * one ground with a camera on its middle, spawn or plant there, set health to 0 and run a number
 * of frames. Picture names tell the state: parts such as /fall/, /dead/ and /stump/ are searched
 * for with Shown. Frame counts matter, since each check must hit its phase of the animation.
 */
using Loom.Drawing;
using Tilewake.Presentation;
using Tilewake.Tests.Persistence;

namespace Tilewake.Tests.Presentation;

/// <summary>Units that die and plants that are felled are seen falling.</summary>
public sealed class FallingTests : IDisposable
{
    static readonly Vector2Short middle = new(15, 15);

    public void Dispose() => ResourceSubstitute.Clear();

    static GameFixture Open(ETileType ground)
    {
        Mock.MapWithSize(32, ground);
        var fixture = new GameFixture().Enter();
        // The camera has to be in place before the picture is drawn below, or the things in the
        // middle wouldn't count as seen.
        var camera = fixture.Get<ISceneCamera>();
        camera.Position = middle;
        camera.Size = 7;
        // Only what is in the picture falls, and the game knows that from the last picture that was drawn
        fixture.Host.Look(fixture.Game.Loop);
        return fixture;
    }

    // The names of all pictures in the world that begin with this text. SpriteField has room for 256 sprites from the start
    static string[] Shown(GameFixture fixture, string look)
    {
        // An animated sprite gives the names of all its frames, not just the one on show, and
        // slots without a picture are left out. Assert.Single on the result therefore also demands
        // a look of one frame.
        var sprites = fixture.Get<SpriteField>();
        return [.. Enumerable.Range(0, 256).SelectMany(i => sprites[i].Frames ?? [sprites[i].Sprite!]).Where(picture => picture is not null)
            .Select(picture => picture.Name).Where(name => name.StartsWith(look, StringComparison.Ordinal))];
    }

    [Fact]
    public void A_unit_falls_when_it_dies_and_lies_there_after_a_load()
    {
        using var fixture = Open(ETileType.Rock);
        fixture.Get<IUnitService>().Spawn(EObjectType.Bear, middle, 0);
        fixture.Run(30);
        string[] looks() => Shown(fixture, "bear");
        var bear = fixture.Get<GameContext>().GetEntities().Single(unit => unit.isUnit);
        // Death comes from the health alone, with no attacker. The fall must be on show 12 frames
        // later and be over after 30.
        bear.ReplaceHealth(0);
        fixture.Run(12);
        Assert.Contains("/fall/", Assert.Single(looks()));
        fixture.Run(18);
        Assert.Contains("/dead/", Assert.Single(looks()));

        WorldFileTests.Load(fixture, WorldFileTests.Save(fixture));
        // Right after a load no picture of the bear exists yet, so the test steps the game until
        // one does. The first one found must already be the dead one, as the fall may not be
        // played a second time.
        Assert.Empty(looks());
        Assert.True(fixture.Game.StepUntil(() => looks().Length > 0));
        Assert.Contains("/dead/", Assert.Single(looks()));
    }

    [Theory]
    [InlineData(EObjectType.Human, "human"), InlineData(EObjectType.Zombie, "zombie"), InlineData(EObjectType.AcidSlime, "acid-slime")]
    [InlineData(EObjectType.Bear, "bear")]
    public void Who_appears_drops_into_dust_and_only_then_begins_to_live(EObjectType type, string look)
    {
        using var fixture = Open(ETileType.GroundPlain);
        // A unit that was destroyed there just before must not matter. That happens when a zombie bites a man, or a slime divides
        fixture.Get<IUnitService>().Spawn(EObjectType.Human, middle, 0, man => man.isDestroyed = true);
        fixture.Run(1);
        GameEntity? unit = null;
        fixture.Get<IUnitService>().Spawn(type, middle, 0, spawned => unit = spawned);
        fixture.Run(1);
        var sprites = fixture.Get<SpriteField>();
        // Gives the height in tiles of the one sprite whose first frame has this look. Single
        // throws if there is none or more than one, so the destroyed man may not be seen beside a
        // new human. The pattern with var always matches and only names the slot, so the 0 at the
        // end is never the answer.
        float height() => Enumerable.Range(0, 256).Single(i => sprites[i].Frames is [var picture, ..]
            && picture.Name.StartsWith(look, StringComparison.Ordinal)) is var id ? sprites[id].Offset.Y / IGround.ArtPixels : 0;
        // The drop begins 4 tiles up, is still under way after 5 frames and is over after 8. The
        // brain stays stopped until then.
        Assert.Equal(4, height());
        Assert.NotEmpty(Shown(fixture, "thud"));
        fixture.Run(4);
        Assert.InRange(height(), 0.1f, 3.9f);
        Assert.True(unit!.brain.Value.IsStopped);
        fixture.Run(3);
        Assert.Equal((0, false), (height(), unit.brain.Value.IsStopped));
    }

    [Fact]
    public void Who_comes_out_of_a_house_does_not_drop()
    {
        using var fixture = Open(ETileType.GroundPlain);
        var crypt = fixture.Get<IBuildingPlacementService>()
            .TryCreateBuilding(EObjectType.ZombieHouse, middle, isCompleted: true, level: 0)!;
        var sprites = fixture.Get<SpriteField>();
        for (int i = 0; i < 90; i++)
        {
            fixture.Run(1);
            // A drop would start at 4 tiles, so a limit of half a tile catches it in whichever
            // frame a unit comes out.
            Assert.InRange(Enumerable.Range(0, 256).Max(sprite => sprites[sprite].Offset.Y), 0, IGround.ArtPixels / 2);
        }
        // Without a unit that came out, the loop above would have proved nothing.
        Assert.Contains(fixture.Get<GameContext>().GetEntities(), unit => unit is { isUnit: true, hasOwner: true });
        Assert.False(crypt.isDestroyed);
    }

    [Theory]
    [InlineData(EObjectType.Human, "human")]
    [InlineData(EObjectType.Sheep, "sheep")]
    [InlineData(EObjectType.FishingBoat, "fishing-boat")]
    public void What_dies_in_water_sinks_and_never_comes_up_again(EObjectType type, string look)
    {
        using var fixture = Open(ETileType.ShallowWater);
        fixture.Get<IUnitService>().Spawn(type, middle, 0);
        fixture.Run(30);
        fixture.Get<GameContext>().GetEntities().Single(unit => unit.isUnit).ReplaceHealth(0);
        fixture.Run(2);
        var sprites = fixture.Get<SpriteField>();
        // How many art pixels of the unit are above the water
        int seen() => Enumerable.Range(0, 256).Select(i => (sprites[i].Sunk, Picture: sprites[i].Frames?[0] ?? sprites[i].Sprite))
            .Where(thing => thing.Picture?.Name.StartsWith(look, StringComparison.Ordinal) == true)
            .Sum(thing => Math.Max(0, thing.Picture!.Size.y - (int)thing.Picture.Pivot.Y - thing.Sunk));
        // With a picture 20 high, a pivot at 4 and 6 sunk, 10 art pixels are seen. A unit that is
        // wholly under water or has no sprite any more gives 0, so its removal counts as sinking
        // too.
        int first = seen(), last = first;
        for (int i = 0; i < 75; i++)
        {
            fixture.Run(1);
            // Last is the lowest value so far, so the unit may stay as it is or sink, but not rise
            // by a single pixel.
            Assert.InRange(seen(), 0, last);
            last = seen();
        }
        // Fails a unit that just floats, which the loop would accept.
        Assert.True(last < first);
    }

    [Theory]
    [InlineData(EObjectType.Tree, ETileType.SnowGroundForest)]
    [InlineData(EObjectType.Bush, ETileType.SnowGroundForest)]
    [InlineData(EObjectType.Cactus, ETileType.SnowSand)]
    [InlineData(EObjectType.Wheat, ETileType.GardenBed)]
    [InlineData(EObjectType.Straw, ETileType.Plain)]
    public void Every_plant_has_pictures_for_its_end_also_burnt_and_under_snow(EObjectType type, ETileType ground)
    {
        using var fixture = Open(ETileType.Rock);
        var tiles = fixture.Get<IMapEntityHolder>();
        for (int i = 0; i < 8; i++)
        {
            var tile = middle + new Vector2Short(i, 0);
            var plant = fixture.Get<GameContext>().CreatePlant(type, tile);
            // The ground changes after planting, so the plant has to follow it to its snowy look
            // before it dies.
            fixture.Get<IMapService>().UpdateTileType(tiles.GetEntity(tile), ground);
            fixture.Run(2);
            // Plants 0, 2, 4 and 6 burn for two frames before they die, the others die unburnt.
            // Both ways to end are thus on the map together.
            if (i % 2 == 0) fixture.Get<IEffectService>().AddEffect(plant.uid.Value, EEffectType.Burning);
            fixture.Run(2);
            plant.ReplaceHealth(0);
        }
        for (int i = 0; i < 45; i++)
        {
            fixture.Run(1);
            // Checked in every frame, because a picture that is missing may be asked for only in
            // the middle of a fall.
            Assert.Empty(Shown(fixture, "missing"));
        }
    }

    [Theory]
    [InlineData(EObjectType.Tree, ETileType.Plain, true)]
    [InlineData(EObjectType.Palm, ETileType.Sand, true)]
    [InlineData(EObjectType.Cactus, ETileType.Sand, false)]
    public void A_felled_plant_falls_although_it_is_gone(EObjectType type, ETileType ground, bool leavesStump)
    {
        using var fixture = Open(ground);
        // Counts only pictures of this kind of plant, since others grow, too
        string look = type.ToString().ToLowerInvariant();
        (int Fallen, int Stumps) count() =>
            (Shown(fixture, look).Count(name => name.Contains("/fall/")), Shown(fixture, look).Count(name => name.Contains("/stump/")));
        Assert.True(fixture.Get<IPlantService>().PlacePlant(type, middle, out var plant));
        fixture.Run(5);
        // Taken while the plant lives, since the entity is removed before it is looked up.
        var uid = plant.uid.Value;
        plant.ReplaceHealth(0);
        fixture.Run(30);
        Assert.Null(fixture.Get<GameContext>().GetEntityWithUid(uid));
        // After 30 frames the entity is gone and its fall is still on show. After 30 more only the
        // stump remains, and a cactus leaves none.
        Assert.Equal((1, leavesStump ? 1 : 0), count());
        fixture.Run(30);
        Assert.Equal((0, leavesStump ? 1 : 0), count());
    }

    [Theory]
    [InlineData(ETileType.Rock, false, 0), InlineData(ETileType.Rock, true, 0), InlineData(ETileType.GroundForest, true, 1)]
    public void Nothing_is_left_of_a_tree_on_ground_where_none_can_stand(ETileType ground, bool burns, int left)
    {
        using var fixture = Open(ETileType.Plain);
        Assert.True(fixture.Get<IPlantService>().PlacePlant(EObjectType.Tree, middle, out var tree));
        fixture.Run(5);
        if (burns) fixture.Get<IEffectService>().AddEffect(tree.uid.Value, EEffectType.Burning);
        fixture.Run(2);
        fixture.Get<IMapService>().UpdateTileType(fixture.Get<IMapEntityHolder>().GetEntity(middle), ground);
        // Only the case that expects remains kills the tree. In the others the new ground alone
        // has to remove it, burning or not.
        if (left > 0) tree.ReplaceHealth(0);
        fixture.Run(25);
        // Names that begin with burnt-tree don't begin with tree, so nothing is counted twice.
        Assert.Equal(left, Shown(fixture, "burnt-tree").Length + Shown(fixture, "tree").Count(name => name.Contains("/stump/")));
    }

    [Theory]
    [InlineData(EObjectType.Tree, ETileType.GroundPlain), InlineData(EObjectType.Palm, ETileType.Sand)]
    public void Trees_fall_away_from_those_who_stand_there(EObjectType type, ETileType ground)
    {
        using var fixture = Open(ground);
        // Every other tree is mirrored, and without people would fall to the other side. So four trees have a human in the west, and four
        // in the east
        for (int i = 0; i < 8; i++)
        {
            // Columns are 3 tiles west and 4 tiles east of the middle, rows are at -4, -1, 2 and
            // 5. The human stands one tile further out: at x 11 beside the trees at 12, and at x
            // 20 beside those at 19.
            var tile = middle + new Vector2Short(i / 4 * 7 - 3, i % 4 * 3 - 4);
            Assert.True(fixture.Get<IPlantService>().PlacePlant(type, tile, out var tree));
            fixture.Get<IUnitService>().Spawn(EObjectType.Human, tile + new Vector2(i / 4 * 2 - 1, 0), 0);
            fixture.Run(1);
            tree.ReplaceHealth(0);
        }
        fixture.Run(25);
        var sprites = fixture.Get<SpriteField>();
        var fallen = Enumerable.Range(0, sprites.Count).Select(i => sprites[i])
            .Where(sprite => sprite.Sprite?.Name.Contains("/fall/") == true);
        // Checked first, because Assert.All accepts an empty list.
        Assert.Equal(8, fallen.Count());
        // An unflipped tree falls to the east, so those in the east, with their human still
        // further east, must be flipped.
        Assert.All(fallen, tree => Assert.Equal(tree.Position.X > middle.x, tree.IsFlipped));
    }
}
