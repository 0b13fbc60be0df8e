using Tilewake.Presentation;

namespace Tilewake.Tests.Presentation;

public sealed class SoundTests
{
    [Fact]
    public void All_that_the_game_asks_for_and_every_creature_can_be_heard()
    {
        using var fixture = new GameFixture();
        var packs = fixture.Get<IAudioPacksDatabase>();
        var folder = fixture.Get<Assets>();
        var names = typeof(AudioPack).GetFields().Select(f => (string)f.GetRawConstantValue()!)
            .Concat(Enum.GetValues<EObjectType>().Where(t => (int)t is >= 200 and < 400).Select(t => t.ToString()));
        string[] silent = [.. names.Where(name => packs.Get(name) is not { } pack || pack.Clips.Any(clip => !File.Exists(folder.Path("sounds", clip + ".wav"))))];
        Assert.Empty(silent);
    }
}
