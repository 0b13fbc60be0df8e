using Tilewake.Presentation;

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
        // It lasts three and a half seconds, and counts as new after a third of that
        fixture.Run(15);
        play();
        Assert.Equal(2, Heard(AudioPack.EARTHQUAKE));
        world.Play(AudioPack.VOLCANO, here + new System.Numerics.Vector2(500, 0));
        Assert.Equal(0, Heard(AudioPack.VOLCANO));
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
    }
}
