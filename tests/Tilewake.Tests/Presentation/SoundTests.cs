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
        ResourceSubstitute.Clear();
    }

    int Heard(string pack) => fixture.Host.Played.Count(clip => clip.TrimEnd('1', '2', '3', '4', '5', '6') == pack);

    [Fact]
    public void A_sound_of_the_world_begins_again_when_enough_of_the_last_one_is_over()
    {
        var world = fixture.Get<IWorldAudioEngine>();
        var here = fixture.Get<ISceneCamera>().Position;
        void play() => world.Play(AudioPack.EARTHQUAKE, here);
        play();
        play();
        fixture.Run(25);
        play();
        Assert.Equal(1, Heard(AudioPack.EARTHQUAKE));
        // The sound lasts three and a half seconds, and may be played again after a third of that
        fixture.Run(15);
        play();
        Assert.Equal(2, Heard(AudioPack.EARTHQUAKE));
        world.Play(AudioPack.VOLCANO, here + new System.Numerics.Vector2(500, 0));
        Assert.Equal(0, Heard(AudioPack.VOLCANO));
    }

    [Fact]
    public void A_sound_in_sight_is_heard_although_the_same_just_began_far_outside()
    {
        var world = fixture.Get<IWorldAudioEngine>();
        var camera = fixture.Get<ISceneCamera>();
        var outside = camera.ScreenToWorldPoint(new(fixture.Host.ScreenSize.x * 1.4f, fixture.Host.ScreenSize.y / 2f));
        world.Play(AudioPack.HAMMER, outside);
        world.Play(AudioPack.HAMMER, outside);
        Assert.Equal(1, Heard(AudioPack.HAMMER));
        world.Play(AudioPack.HAMMER, camera.Position);
        Assert.Equal(2, Heard(AudioPack.HAMMER));
        world.Play(AudioPack.HAMMER, camera.Position);
        Assert.Equal(2, Heard(AudioPack.HAMMER));
    }

    [Fact]
    public void The_more_blasts_sound_the_lower_the_next_one_begins_and_nothing_else_gets_quieter()
    {
        float volume(string pack)
        {
            fixture.Get<IWorldAudioEngine>().Play(pack, fixture.Get<ISceneCamera>().Position);
            return fixture.Host.Voices[^1].Volume;
        }
        float house = volume(AudioPack.COLLAPSE), first = volume(AudioPack.BOMB_EXPLOSION), second = volume(AudioPack.METEORITE_EXPLOSION),
            third = volume(AudioPack.LIGHTNING);
        Assert.True(first > second && second > third && third > 0);
        fixture.Run(60);
        Assert.Equal(house, volume(AudioPack.COLLAPSE));
        fixture.Run(200);
        Assert.Equal(first, volume(AudioPack.BOMB_EXPLOSION));
    }

    [Fact]
    public void A_grenade_is_heard_in_water_too()
    {
        foreach (var tile in fixture.Get<IMapEntityHolder>().Entities) fixture.Get<IMapService>().UpdateTileType(tile, ETileType.Ocean);
        fixture.Get<ToolStrategies>()[EToolType.Grenade].Use(fixture.Get<ISceneCamera>().Position);
        fixture.Run(90);
        Assert.Equal(1, Heard(AudioPack.GRENADE_EXPLOSION));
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
        Assert.NotNull(fixture.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.FishPlace, here, isCompleted: true, level: 0));
        fixture.Run(5);
        fixture.Get<IMapService>().UpdateTileType(here, ETileType.Sand);
        fixture.Run(5);
        Assert.Equal(0, Heard(AudioPack.COLLAPSE));
    }

    [Fact]
    public void Those_who_fight_and_fall_are_heard()
    {
        var here = fixture.Get<ISceneCamera>().Position;
        var units = fixture.Get<IUnitService>();
        for (int i = 0; i < 2; i++) units.Spawn(EObjectType.Human, here, 0);
        for (int i = 0; i < 2; i++) units.Spawn(EObjectType.Zombie, here, 0);
        fixture.Run(300);
        Assert.NotEqual(0, Heard("Growl"));
        Assert.Equal(0, Heard(AudioPack.FALL));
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
