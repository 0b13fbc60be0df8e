/*
 * Plays through a whole game on a small map of plain and checks which sounds reach the fixture's
 * host. The constructor sets up the map before the game is entered, and the tests then ask the
 * audio engine for sounds directly or cause them through tools, tiles, coins and units. Requests
 * show up in the host's list of played clips only as frames run, so the tests step the game
 * between asking and counting. Frames are counted at 30 a second throughout.
 */
using Tilewake.Presentation;
using Tilewake.Tests.Persistence;

namespace Tilewake.Tests.Presentation;

public sealed class SoundTests : IDisposable
{
    readonly GameFixture fixture;

    public SoundTests()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        fixture = new GameFixture().Enter();
    }

    public void Dispose()
    {
        fixture.Dispose();
        // The substitutes are static, so they would outlive this test and reach the next one.
        ResourceSubstitute.Clear();
    }

    /// <summary>
    /// Clips of one pack may differ by a number at the end, so the digits 1 to 6 are cut off before
    /// comparing: a clip "X3" counts for the pack "X". A pack whose own name ended in such a digit
    /// would never be counted.
    /// </summary>
    int Heard(string pack) => fixture.Host.Played.Count(clip => clip.TrimEnd('1', '2', '3', '4', '5', '6') == pack);

    [Fact]
    public void A_sound_of_the_world_begins_again_when_enough_of_the_last_one_is_over()
    {
        var world = fixture.Get<IWorldAudioEngine>();
        var here = fixture.Get<ISceneCamera>().Position;
        // Leaves exactly framesLater frames between one request and the next, because the last
        // frame runs after the request.
        void play(int framesLater)
        {
            fixture.Run(framesLater - 1);
            world.Play(AudioPack.EARTHQUAKE, here);
            fixture.Run(1);
        }
        play(1);
        play(1);
        // This request comes 26 frames after the first one. A third of 3.5 seconds is 35 frames,
        // so it is still refused, while the next one after 41 frames is not.
        play(25);
        Assert.Equal(1, Heard(AudioPack.EARTHQUAKE));
        // The sound lasts three and a half seconds, and may be played again after a third of that
        play(15);
        Assert.Equal(2, Heard(AudioPack.EARTHQUAKE));
        world.Play(AudioPack.VOLCANO, here + new System.Numerics.Vector2(500, 0));
        fixture.Run(1);
        Assert.Equal(0, Heard(AudioPack.VOLCANO));
    }

    [Fact]
    public void A_sound_in_sight_is_heard_although_the_same_just_began_far_outside()
    {
        var world = fixture.Get<IWorldAudioEngine>();
        var camera = fixture.Get<ISceneCamera>();
        // Two fifths of a screen width beyond the right edge, at half the height.
        var outside = camera.ScreenToWorldPoint(new(fixture.Host.ScreenSize.x * 1.4f, fixture.Host.ScreenSize.y / 2f));
        // The numbers are running totals. The second distant sound is swallowed by the first, the
        // one in sight is heard all the same, and its own repetition is swallowed again.
        foreach (var (place, heard) in new[] { (outside, 1), (outside, 1), (camera.Position, 2), (camera.Position, 2) })
        {
            world.Play(AudioPack.HAMMER, place);
            fixture.Run(1);
            Assert.Equal(heard, Heard(AudioPack.HAMMER));
        }
    }

    /// <summary>The sounds follow each other as quickly as their tools can be used.</summary>
    [Theory]
    [InlineData(AudioPack.LIGHTNING, 7)]
    [InlineData(AudioPack.GRENADE_EXPLOSION, 7)]
    [InlineData(AudioPack.NAPALM_EXPLOSION, 10)]
    [InlineData(AudioPack.BOMB_EXPLOSION, 15)]
    [InlineData(AudioPack.METEORITE_EXPLOSION, 15)]
    public void Of_blasts_that_follow_each_other_each_is_heard(string pack, int pause)
    {
        for (int i = 0; i < 6; i++)
        {
            fixture.Get<IWorldAudioEngine>().Play(pack, fixture.Get<ISceneCamera>().Position);
            fixture.Run(pause);
        }
        // Six requests must give six sounds, so a single one dropped for following too soon fails
        // the test.
        Assert.Equal(6, Heard(pack));
    }

    /// <summary>The bomb asks for its sound on each tile that it hits, the farthest ones first.</summary>
    [Fact]
    public void A_great_bomb_left_of_the_picture_is_heard_once()
    {
        var camera = fixture.Get<ISceneCamera>();
        var bomb = new System.Numerics.Vector2(12, 16);
        camera.Position = bomb;
        // Moves the camera by the distance between the bomb and the world point now shown a fifth
        // of a screen width left of the picture. Afterwards the bomb is at that point, outside the
        // view but close to it.
        camera.Position += bomb - camera.ScreenToWorldPoint(new(-0.2f * fixture.Host.ScreenSize.x, fixture.Host.ScreenSize.y / 2f));
        fixture.Get<ToolStrategies>()[EToolType.MegaBomb].Use(bomb);
        fixture.Run(90);
        Assert.Equal(1, Heard(AudioPack.BOMB_EXPLOSION));
    }

    [Fact]
    public void The_more_blasts_sound_the_lower_the_next_one_begins_and_nothing_else_gets_quieter()
    {
        // Reads the newest voice, which exists only after the frame has run. The sound must really
        // begin, or the volume of an earlier one would be returned.
        float volume(string pack)
        {
            fixture.Get<IWorldAudioEngine>().Play(pack, fixture.Get<ISceneCamera>().Position);
            fixture.Run(1);
            return fixture.Host.Voices[^1].Volume;
        }
        // The order matters: the house falls before any blast sounds and gives the volume to
        // compare with, and each later blast begins while the earlier ones may still be heard.
        float house = volume(AudioPack.COLLAPSE), first = volume(AudioPack.BOMB_EXPLOSION), second = volume(AudioPack.METEORITE_EXPLOSION),
            third = volume(AudioPack.LIGHTNING);
        Assert.True(first > second && second > third && third > 0);
        fixture.Run(60);
        Assert.Equal(house, volume(AudioPack.COLLAPSE));
        // Once the blasts have died away the next one is as loud as the first again.
        fixture.Run(200);
        Assert.Equal(first, volume(AudioPack.BOMB_EXPLOSION));
    }

    [Theory]
    [InlineData(ETileType.Ocean, 0)]
    [InlineData(ETileType.Plain, 1)]
    public void A_grenade_that_hits_only_water_is_silent(ETileType ground, int heard)
    {
        // The whole map is changed, so that no tile under the blast differs from the ground being
        // tested.
        foreach (var tile in fixture.Get<IMapEntityHolder>().Entities) fixture.Get<IMapService>().UpdateTileType(tile, ground);
        fixture.Get<ToolStrategies>()[EToolType.Grenade].Use(fixture.Get<ISceneCamera>().Position);
        fixture.Run(90);
        Assert.Equal(heard, Heard(AudioPack.GRENADE_EXPLOSION));
    }

    /// <summary>On snowy hills only trees grow.</summary>
    [Fact]
    public void Seeds_of_trees_sound_like_trees()
    {
        foreach (var tile in fixture.Get<IMapEntityHolder>().Entities) fixture.Get<IMapService>().UpdateTileType(tile, ETileType.SnowHill);
        fixture.Get<ToolStrategies>()[EToolType.PlantSeeds].Use(fixture.Get<ISceneCamera>().Position);
        fixture.Run(90);
        Assert.NotEqual(0, Heard(AudioPack.TREE_SPAWN));
    }

    [Fact]
    public void Fish_leave_without_the_noise_of_a_falling_house()
    {
        var here = fixture.Get<ISceneCamera>().Position.RoundVector2Short();
        foreach (var tile in fixture.Get<IMapEntityHolder>().Entities) fixture.Get<IMapService>().UpdateTileType(tile, ETileType.Ocean);
        var placement = fixture.Get<IBuildingPlacementService>();
        // Without a building there would be nothing to lose and the silence at the end would prove
        // nothing.
        Assert.NotNull(placement.TryCreateBuilding(EObjectType.FishPlace, here, isCompleted: true, level: 0));
        fixture.Run(5);
        // Turning the water under the fish into sand is what drives them away.
        fixture.Get<IMapService>().UpdateTileType(here, ETileType.Sand);
        fixture.Run(5);
        Assert.Equal(0, Heard(AudioPack.COLLAPSE));
    }

    /// <param name="x">Where the brush comes down; the map begins at 0.</param>
    [Theory]
    [InlineData(5, 1), InlineData(-1, 1), InlineData(-5, 0)]
    public void A_painting_tool_is_heard_where_it_paints(float x, int times)
    {
        var tools = fixture.Get<IToolService>();
        tools.SelectToolCategory(EToolCategory.Landscape);
        tools.SetTool(EToolType.Sand);
        fixture.Get<InputContext>().ReplaceBrush("rect", 1);
        fixture.Get<ISceneCamera>().Position = new(x, 16);
        // The stroke is made in the middle of the screen, so the position of the camera decides
        // where it lands. At -1 the sound is still expected although the middle of the brush is
        // off the map, at -5 it is not.
        fixture.Get<InputContext>().CreateEntity().AddUseTool(EToolType.Sand, (Vector2)fixture.Host.ScreenSize / 2);
        fixture.Run(2);
        Assert.Equal(times, Heard("DigUp"));
    }

    /// <summary>A fast stroke uses the tool many times in each frame.</summary>
    [Theory]
    [InlineData(EToolType.Sand, "DigUp"), InlineData(EToolType.Axe, AudioPack.AXE), InlineData(EToolType.Blessing, "Blessing")]
    public void Painting_is_heard_twice_a_second_at_most_and_each_click(EToolType type, string pack)
    {
        var tools = fixture.Get<IToolService>();
        var brushes = fixture.Get<IBrushService>();
        tools.SelectToolCategory(fixture.Get<IToolsDatabase>().GetToolCategory(type));
        tools.SetTool(type);
        fixture.Get<InputContext>().ReplaceBrush("rect", 1);
        void use(int times)
        {
            for (int i = 0; i < times; i++)
                fixture.Get<InputContext>().CreateEntity().AddUseTool(type, (Vector2)fixture.Host.ScreenSize / 2);
            fixture.Run(1);
        }
        brushes.IsDrawModeActive = true;
        // 150 frames are five seconds. Two sounds a second and one at the start make 11 at most,
        // however many of the 96 uses in each frame ask for one.
        for (int frame = 0; frame < 150; frame++) use(times: 96);
        Assert.InRange(Heard(pack), 3, 11);

        brushes.IsDrawModeActive = false;
        // Forgets the sounds of the stroke, so that only the clicks are counted below.
        fixture.Host.Played.Clear();
        for (int click = 0; click < 5; click++)
        {
            use(times: 1);
            // With the frame that use runs, the clicks are six frames apart. That is quicker than
            // two a second, yet none may be dropped outside draw mode.
            fixture.Run(5);
        }
        Assert.Equal(5, Heard(pack));
    }

    [Fact]
    public void Work_that_never_ends_is_heard_for_a_few_seconds_at_a_time()
    {
        var strokes = new List<int>();
        for (int frame = 0; frame < 30 * 300; frame++)
        {
            fixture.Get<IWorldAudioEngine>().Play(AudioPack.HAMMER, fixture.Get<ISceneCamera>().Position);
            fixture.Run(1);
            // Notes the frame in which a stroke was heard, so the list holds times in rising
            // order.
            if (Heard(AudioPack.HAMMER) > strokes.Count) strokes.Add(frame);
        }
        // A gap of more than four seconds between two strokes is a rest. Strokes at frames 0, 15,
        // 30 and 330 give one rest, from 30 to 330, which is ten seconds long.
        var rests = strokes.Zip(strokes.Skip(1)).Where(pair => pair.Second - pair.First > 30 * 4).ToList();
        Assert.InRange(rests.Count, 300 / 22 - 1, 300 / 7);
        Assert.All(rests, rest => Assert.InRange(rest.Second - rest.First, 30 * 5, 30 * 18));
        // From the end of one rest to the start of the next the work is heard, for six seconds at
        // most.
        Assert.All(rests.Zip(rests.Skip(1)), pair => Assert.InRange(pair.Second.First - pair.First.Second, 0, 30 * 6));
    }

    [Theory]
    [InlineData(0, 0), InlineData(5, 1)]
    public void Only_coins_that_come_clink(int coins, int times)
    {
        // Add returns an action that reports the coins. A spin calls it when its reels have stopped
        fixture.Get<IBalanceState>().Coins.Add(coins)();
        Assert.Equal(times, Heard(AudioPack.COIN));
    }

    [Fact]
    public void Those_who_fight_and_fall_are_heard()
    {
        var here = fixture.Get<ISceneCamera>().Position;
        var units = fixture.Get<IUnitService>();
        // Both sides start on the same spot, so they meet at once.
        for (int i = 0; i < 2; i++) units.Spawn(EObjectType.Human, here, 0);
        for (int i = 0; i < 2; i++) units.Spawn(EObjectType.Zombie, here, 0);
        fixture.Run(300);
        Assert.NotEqual(0, Heard("Growl"));
        Assert.Equal(0, Heard(AudioPack.FALL));
        // Killing them by hand makes the moment of the fall certain. Until here nobody may have
        // fallen.
        foreach (var unit in fixture.Get<GameContext>().GetEntities().Where(e => e.isUnit)) unit.ReplaceHealth(0);
        fixture.Run(30);
        Assert.NotEqual(0, Heard(AudioPack.FALL));

        // In a loaded world the same bodies lie there already
        fixture.Host.Played.Clear();
        WorldFileTests.Load(fixture, WorldFileTests.Save(fixture));
        fixture.Run(30);
        Assert.Equal(0, Heard(AudioPack.FALL));
    }
}
