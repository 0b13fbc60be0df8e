using System.Text.Json;
using Tilewake.Presentation;
using Tilewake.Ui.Screens;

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
        var packs = fixture.Get<IAudioPacksDatabase>();
        var names = typeof(AudioPack).GetFields().Select(f => (string)f.GetRawConstantValue()!)
            .Concat(Enum.GetValues<EObjectType>().Where(t => (int)t is >= 200 and < 400).Select(t => t.ToString()));
        Assert.All(names, name => Assert.True(packs.Get(name) is { } pack && pack.Clips.All(clip => File.Exists(Assets.Path("sounds", clip + ".wav"))), name));
    }

    [Fact]
    public void Every_tool_has_its_picture() =>
        Assert.All(Enum.GetValues<EToolType>(), tool => Assert.True(Assets.Skin.Atlas.Has("tool/" + ToolPanelController.IconName(tool)), tool.ToString()));

    [Fact]
    public void Every_letter_of_every_language_can_be_written()
    {
        foreach (string file in Directory.GetFiles(Assets.Path("texts"), "*.json"))
        {
            var texts = JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(file))!;
            Assert.Equal("", string.Concat(texts.Values.SelectMany(t => t).Distinct().Where(c => c != '\n' && !Assets.Font.Has(c))));
        }
    }
}
