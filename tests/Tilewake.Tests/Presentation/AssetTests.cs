using System.Text.Json;
using Tilewake.Presentation;

namespace Tilewake.Tests.Presentation;

/// <summary>What the game names is there to be heard, seen and read.</summary>
public sealed class AssetTests : IDisposable
{
    readonly GameFixture fixture = new();

    Assets Assets => fixture.Get<Assets>();

    public void Dispose() => fixture.Dispose();

    [Fact]
    public void All_that_the_game_asks_for_and_every_creature_can_be_heard()
    {
        var table = (AudioTable)fixture.Get<IAudioPacksDatabase>();
        var names = typeof(AudioPack).GetFields().Select(f => (string)f.GetRawConstantValue()!)
            .Concat(Enum.GetValues<EObjectType>().Where(t => (int)t is >= 200 and < 400).Select(t => t.ToString()))
            .Concat(Enum.GetValues<EToolType>().Select(t => fixture.Get<IToolsDatabase>().GetTool(t).Sound).OfType<string>());
        Assert.All(names, name => Assert.NotNull(table.Get(name)));
        string[] files = [.. Directory.GetFiles(Assets.Path("sounds")).Select(f => Path.GetFileNameWithoutExtension(f)!).Order()];
        Assert.Equal(files, table.SoundPacks.SelectMany(p => p.Clips).Distinct().Order());
        Assert.All(files, file => Assert.True(new Loom.Audio.Clip(file, Assets.Path("sounds", file + ".qoa")).Seconds > 0.1f));
    }

    [Fact]
    public void Every_tool_has_its_picture() =>
        Assert.All(Enum.GetValues<EToolType>(), tool => Assert.True(Assets.Skin.Atlas.Has("tool/" + Assets.NameOf(tool)), tool.ToString()));

    [Fact]
    public void Every_letter_of_every_language_can_be_written()
    {
        foreach (string file in Directory.GetFiles(Assets.Path("texts"), "*.json"))
        {
            var texts = JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(file))!;
            Assert.Equal("", string.Concat(texts.Values.SelectMany(t => t).Distinct().Where(c => c != '\n'
                && !Assets.Font.Has(c))));
        }
    }
}
