/*
 * Checks what is drawn against the state of the game: snow, house levels, turned rocks, stumps,
 * explosion sizes, ground, soot and the pictures of units. Most tests mock a map, enter a fixture,
 * change something through its services and, after some frames, search the SpriteField for picture
 * names. The test for soot needs no game and runs TileTraces against a small view of its own.
 */
using Loom.Drawing;
using Loom.Frames;
using Tilewake.Presentation;

namespace Tilewake.Tests.Presentation;

/// <summary>Looks that change nothing in the simulation: snow on roofs, and the remains of things.</summary>
public sealed class LooksTests : IDisposable
{
    public void Dispose() => ResourceSubstitute.Clear();

    static void Turn(GameFixture fixture, Vector2Short tile, ETileType type) =>
        fixture.Get<IMapService>().UpdateTileType(tile, type);

    [Fact]
    public void Roofs_and_trees_are_as_white_as_their_ground()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        using var fixture = new GameFixture().Enter();
        Vector2Short door = new(16, 16), wood = new(10, 10);
        fixture.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanHut, door, isCompleted: true, level: 0);
        Turn(fixture, wood, ETileType.Plain);
        Assert.True(fixture.Get<IPlantService>().PlacePlant(EObjectType.Tree, wood, out _));
        fixture.Run(5);

        var sprites = fixture.Get<SpriteField>();
        // A slot without a picture gives an empty name, which matches no look. Only pictures of
        // this look whose name ends in /snow are counted.
        int white(string look) => Enumerable.Range(0, sprites.Count).Select(i => sprites[i].Sprite?.Name ?? "")
            .Count(name => name.StartsWith(look, StringComparison.Ordinal) && name.EndsWith("/snow", StringComparison.Ordinal));
        Assert.Equal((0, 0), (white("human-hut"), white("tree")));
        // The house and the tree aren't touched, only the tiles they stand on. Their pictures must
        // follow within 2 frames, in both directions.
        foreach (var tile in (Vector2Short[])[door, wood]) Turn(fixture, tile, ETileType.SnowGroundPlain);
        fixture.Run(2);
        Assert.Equal((1, 1), (white("human-hut"), white("tree")));
        foreach (var tile in (Vector2Short[])[door, wood]) Turn(fixture, tile, ETileType.GroundPlain);
        fixture.Run(2);
        Assert.Equal((0, 0), (white("human-hut"), white("tree")));
    }

    [Fact]
    public void An_upgraded_house_gets_the_stamp_of_its_new_level_and_leaves_no_bare_ground()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        using var fixture = new GameFixture().Enter();
        var placement = fixture.Get<IBuildingPlacementService>();
        var hut = placement.TryCreateBuilding(EObjectType.HumanHut, new(16, 16), isCompleted: true, level: 0)!;
        fixture.Run(5);
        var sprites = fixture.Get<SpriteField>();
        // Reads the picture for the far view. Single also fails if the old stamp is still there
        // beside the new one.
        string stamp() => Enumerable.Range(0, sprites.Count).Select(i => sprites[i].Far?.Name ?? "")
            .Single(name => name.StartsWith("human-hut", StringComparison.Ordinal));
        Assert.Equal("human-hut/0", stamp());
        fixture.Get<IBuildingService>().UpgradeBuilding(hut);
        fixture.Run(2);
        Assert.Equal("human-hut/1", stamp());
        // In art pixels
        int highest() => Enumerable.Range(0, sprites.Count).Select(i => sprites[i])
            .Where(sprite => sprite.Sprite?.Name.StartsWith("human-hut/", StringComparison.Ordinal) == true)
            .Max(sprite => sprite.Sprite!.Size.y - sprite.Sunk);
        // What shows above the ground is the picture's height less what is sunk. A picture 40 high
        // that is sunk by 20 shows 20 art pixels. The tallest part of the hut must stay above 15
        // in every frame of the change, so the old house can't vanish before the new one has
        // risen.
        for (int i = 0; i < 45; i++)
        {
            fixture.Run(1);
            Assert.True(highest() > 15, $"Nearly nothing is seen after {i} frames");
        }
    }

    [Theory]
    [InlineData(EObjectType.HumanMine), InlineData(EObjectType.HumanQuarry), InlineData(EObjectType.Volcano)]
    public void Every_other_rock_faces_the_other_way_but_the_light_stays_in_the_west(EObjectType type)
    {
        Mock.MapWithSize(32, ETileType.Plain);
        using var fixture = new GameFixture().Enter();
        var placement = fixture.Get<IBuildingPlacementService>();
        // Gives four buildings, at x 4, 12, 20 and 28.
        for (int x = 4; x < 32; x += 8) placement.TryCreateBuilding(type, new(x, 16), isCompleted: true, level: 0);
        fixture.Run(5);
        var sprites = fixture.Get<SpriteField>();
        string look = fixture.Get<IBuildingParametersDatabase>().Get(type).Look;
        int turned = 0;
        foreach (var rock in fixture.Get<GameContext>().GetEntities().Where(entity => entity.isBuilding && entity.objectType.Value == type))
        {
            // Finds the sprite by the very picture that the entity holds, not by its name.
            var shown = Enumerable.Range(0, 256).Select(i => sprites[i]).First(sprite => sprite.Sprite == rock.sprite.Value);
            bool isEven = (int)rock.uid.Value % 2 == 0;
            // An even uid gets a picture of its own under /turned/, and no sprite may be mirrored.
            // Mirroring would move the bright side to the east.
            Assert.Equal((false, isEven), (shown.IsFlipped, shown.Sprite!.Name.StartsWith($"{look}/0/turned/", StringComparison.Ordinal)));
            int half = shown.Sprite.Size.x / 2;
            Assert.True(Brightness(shown.Sprite.Columns(0, half)) > Brightness(shown.Sprite.Columns(half, half)));
            if (isEven) turned++;
        }
        // At least one of the four must be turned and one not, or a case would have gone untested.
        Assert.InRange(turned, 1, 3);
    }

    /// <summary>
    /// Averages the first of the four bytes of each pixel, over the pixels that are fully opaque,
    /// so that clear and half-clear edges don't count. Area is the picture's part of a larger
    /// texture, so x and y are counted in the texture. A picture without an opaque pixel throws.
    /// </summary>
    static double Brightness(Sprite picture)
    {
        var area = picture.Area;
        return (from x in Enumerable.Range(area.x, area.width)
                from y in Enumerable.Range(area.y, area.height)
                let pixel = (x + y * picture.Texture.Width) * 4
                where picture.Texture.Pixels[pixel + 3] == 255
                select (int)picture.Texture.Pixels[pixel]).Average();
    }

    [Fact]
    public void A_stump_stays_for_its_time_but_not_on_changed_ground()
    {
        Mock.MapWithSize(32, ETileType.Rock);
        using var fixture = new GameFixture().Enter();
        fixture.Run(5);
        var sprites = fixture.Get<SpriteField>();
        var remains = fixture.Get<RemainsSystem>();
        // Other things may have sprites as well, so the stumps are counted from here.
        int before = sprites.Count;
        remains.Leave("tree/0/stump", new(10, 10), (Uid)1, seconds: 5);
        remains.Leave("tree/0/stump", new(12, 10), (Uid)2, seconds: 5);
        // This tile is snowy before its stump is left and loses the snow later, while the one at
        // 16 gains it. Both directions are covered that way.
        Turn(fixture, new(14, 10), ETileType.SnowRock);
        remains.Leave("tree/0/stump", new(14, 10), (Uid)3, seconds: 5);
        remains.Leave("tree/0/stump", new(16, 10), (Uid)4, seconds: 5);
        // The stumps are to last 5 seconds, or 150 frames, so all four must still be there after
        // 60.
        fixture.Run(60);
        Assert.Equal(before + 4, sprites.Count);
        Turn(fixture, new(12, 10), ETileType.Sand);
        Turn(fixture, new(16, 10), ETileType.SnowRock);
        // Snow that comes or goes on rock doesn't count as changed ground, so only the stump on the new sand is removed
        Turn(fixture, new(14, 10), ETileType.Rock);
        // That makes 91 frames, still within their time, so a stump that is missing now went
        // because of its ground.
        fixture.Run(31);
        Assert.Equal(before + 3, sprites.Count);
        // After 211 frames in all, the time of the other three is over.
        fixture.Run(120);
        Assert.Equal(before, sprites.Count);
    }

    [Fact]
    public void Explosions_look_as_large_as_their_damage()
    {
        using var fixture = new GameFixture().Enter();
        var looks = fixture.Get<IParticleDatabase>();
        var tools = fixture.Get<IExplosionToolSettingsDatabase>();
        // The radii are compared exactly. Whoever changes the radius of a tool or of the meteorite
        // must keep that of its particle effect equal, or the fire would end where the damage
        // doesn't.
        Assert.Equal(tools.GetRadius(EToolType.Grenade), looks.Get(EParticleEffectType.GrenadeExplosion).Radius);
        Assert.Equal(tools.GetRadius(EToolType.NapalmBomb), looks.Get(EParticleEffectType.NapalmExplosion).Radius);
        Assert.Equal(tools.GetRadius(EToolType.MegaBomb), looks.Get(EParticleEffectType.BombExplosion).Radius);
        Assert.Equal(fixture.Get<IMeteoriteDatabase>().ExplosionRadius, looks.Get(EParticleEffectType.MeteoriteExplosion).Radius);
    }

    [Fact]
    public void A_changed_tile_looks_like_what_it_is_at_once()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        using var fixture = new GameFixture().Enter();
        fixture.Run(5);
        var tile = new Vector2Short(10, 12);
        // The headless ground can be asked for the kind of a tile, which shows what the view has
        // really set.
        var ground = (HeadlessHost.Ground)fixture.Get<TileMapView>().Ground;
        // Frost turns grass into bare ground before snow lies on it
        foreach (var type in (ETileType[])[ETileType.GroundPlain, ETileType.SnowGroundPlain, ETileType.GroundPlain, ETileType.YellowLava])
        {
            Turn(fixture, tile, type);
            // Checked before a frame has run, so the change can't wait for the next update. The
            // check after 2 frames makes sure that no later step puts back an older look.
            Assert.Equal(fixture.Get<ITileDatabase>().GetLook(type), ground[tile.x, tile.y].Kind);
            fixture.Run(2);
            Assert.Equal(fixture.Get<ITileDatabase>().GetLook(type), ground[tile.x, tile.y].Kind);
        }
    }

    /// <summary>
    /// Keeps the last trace and ignores its position, so a test may use only one tile at a time.
    /// </summary>
    sealed class Ground : ITraceView
    {
        public TileTrace Trace { get; private set; }

        public void SetTrace(Vector2Short position, TileTrace trace) => Trace = trace;
    }

    [Fact]
    public void Soot_outlasts_the_fire_and_then_nothing_is_left()
    {
        var ground = new Ground();
        var traces = new TileTraces(ground);
        traces.Initialize(4, 4);
        void run(float seconds)
        {
            // Execute is one frame, so 1.5 seconds are 45 calls.
            for (int i = 0; i < seconds * 30; i++) traces.Execute();
        }
        var tile = new Vector2Short(1, 2);
        traces.SetFire(tile, 200);
        traces.SetSoot(tile, 250);
        run(1);
        // Fire arrives as it was set, but soot that was set to 250 arrives as 248.
        Assert.Equal((200, 248), (ground.Trace.Fire, ground.Trace.Soot));
        traces.SetFire(tile, 0);
        traces.SetSoot(tile, 0);
        run(2);
        Assert.Equal(0, ground.Trace.Fire);
        // Two seconds after both were set to 0 the fire is gone, while the soot has only begun to
        // fade. It takes part of the next 20 seconds to vanish.
        Assert.InRange(ground.Trace.Soot, 200, 240);
        run(20);
        Assert.Equal(default, ground.Trace);
        // Soot on new ground disappears at once
        traces.SetSoot(tile, 250);
        run(1);
        // Without healing, soot is still above 200 after 2 seconds, as seen above. Here it must be
        // gone within 1.5, so it can't just have faded.
        traces.Heal(tile);
        traces.SetSoot(tile, 0);
        run(1.5f);
        Assert.Equal(default, ground.Trace);
    }

    [Fact]
    public void The_view_of_a_destroyed_unit_is_used_again()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        using var fixture = new GameFixture().Enter();
        GameEntity? unit = null;
        // Each call spawns another unit at the same place and puts it into the shared variable, so
        // unit is the newest one.
        ILinkable show(EObjectType type)
        {
            fixture.Get<IUnitService>().Spawn(type, new(10, 10), 0, spawned => unit = spawned);
            fixture.Run(5);
            return unit!.link.Value;
        }
        var view = show(EObjectType.Pig);
        unit!.isDestroyed = true;
        fixture.Run(2);
        // The wolf gets the view that the pig has freed. It is still alive when the second wolf
        // comes, so that one must get a different view.
        Assert.Same(view, show(EObjectType.Wolf));
        Assert.NotSame(view, show(EObjectType.Wolf));
    }

    [Fact]
    public void A_soldier_is_seen_from_afar_as_what_he_is_now()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        using var fixture = new GameFixture().Enter();
        GameEntity? soldier = null;
        fixture.Get<IUnitService>().Spawn(EObjectType.HumanWarrior, new(16, 16), 0, spawned => soldier = spawned);
        fixture.Run(5);
        var sprites = fixture.Get<SpriteField>();
        // Reads the first of the sprite's sizes, whose name holds the level, the pose and the far
        // view. Single fails if the soldier is shown twice or not at all.
        string look() => Enumerable.Range(0, sprites.Count).Select(i => sprites[i].Sizes?[0].Name ?? "")
            .Single(name => name.StartsWith("human-warrior/", StringComparison.Ordinal));
        Assert.Equal("human-warrior/0/walk-down/0/far/0", look());
        soldier!.ReplaceLevel(1);
        fixture.Run(1);
        Assert.Equal("human-warrior/1/walk-down/0/far/0", look());
        // Only the flag is set, and the level must stay in the name: the corpse is that of a
        // soldier of level 1.
        soldier.isDead = true;
        fixture.Run(1);
        Assert.Equal("human-warrior/1/dead/0/far/0", look());
    }

    [Theory]
    [InlineData(EObjectType.Sheep, 8, 25), InlineData(EObjectType.HumanWarrior, 8, 25), InlineData(EObjectType.HumanWarrior, 25, 12)]
    public void A_unit_that_walks_diagonally_faces_the_way_it_goes(EObjectType type, int x, int y)
    {
        Mock.MapWithSize(32, ETileType.GroundPlain);
        using var fixture = new GameFixture().Enter();
        GameEntity? unit = null;
        fixture.Get<IUnitService>().Spawn(type, new(16, 16), 0, spawned => unit = spawned);
        fixture.Run(2);
        // With the brain stopped, the end point set below is the only thing that moves the unit.
        unit!.brain.Value.SetStop(true);
        // Waits until the dust of the unit's arrival has settled
        fixture.Run(30);
        unit.ReplaceEndPoint(new(x, y));
        var sprites = fixture.Get<SpriteField>();
        // Found once by its place, while the unit still stands. The slot is then followed through
        // the whole walk, and other sprites near the way don't matter.
        int picture = Enumerable.Range(0, sprites.Count).Single(i => Vector2.Distance(sprites[i].Position, unit.position.Value) < 0.5f);
        List<(bool, ELookDirection)> looks = [];
        // Ends only when the unit is exactly on the end point, so that must be a tile it can
        // reach.
        while (unit.position.Value != new Vector2(x, y))
        {
            float before = unit.position.Value.X;
            fixture.Run(1);
            // Pictures face east unless they are flipped, so a way to the west, with x below 16,
            // needs the flip. Frames without a step sideways say nothing about it.
            if (unit.position.Value.X != before) Assert.Equal(x < 16, sprites[picture].IsFlipped);
            var look = (sprites[picture].IsFlipped, unit.look.Value);
            // Only changes are noted, so a unit that flickers between two looks makes the list
            // long. Three leave room for the look at the start and two changes on the way.
            if (looks.Count == 0 || looks[^1] != look) looks.Add(look);
        }
        Assert.True(looks.Count <= 3, string.Join(' ', looks));
    }
}
