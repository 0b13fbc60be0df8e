using Loom.Frames;
using Loom.Input;
using Loom.Ui;
using Tilewake.Persistence;
using Tilewake.Services;

namespace Tilewake.Ui.Screens;

/// <summary>A message on an otherwise empty screen, for when the game can't start. A click or a key closes the program.</summary>
public sealed class Notice
{
    /// <param name="values">These replace the placeholders in the text.</param>
    public Notice(IHost host, FrameLoop loop, GameOptions options, string key, params string[] values)
    {
        var assets = new Assets(options.AssetsFolder);
        var texts = new LocalizationProvider(assets);
        if (LanguageSettingsDao.Peek(options.DataFolder) is { } language) texts.CurrentLanguage = language;
        var root = new UiRoot(assets.Font);
        root.Add(new Picture { Margin = 0, Color = Skin.Night });
        var sheet = root.Add(new Column { Patch = assets.Skin["panel"], Padding = 14 * UiNode.Art });
        sheet.Add(new Label { Text = string.Format(texts.Find(key), values), Size = new(220 * UiNode.Art, 0), Align = Align.Center });
        loop.Add(FramePhase.Input, () =>
        {
            if (host.Input.Pressed.Count > 0 || host.Input.Pointers.Exists(p => p.Phase == PointerPhase.Ended)) host.Quit();
        });
        loop.Add(FramePhase.Layout, () => root.Layout(host.ScreenSize));
        loop.AddDrawing((canvas, _) => root.Draw(canvas));
    }
}
