/*
 * Holds whether draw mode is on, and tells subscribers and analytics of each change. The
 * extensions keep the chosen brush in the input context, where OneTouchStrategy reads it while
 * drawing.
 */
using R3;
using Tilewake.Messages;
using Tilewake.Outside;

namespace Tilewake.Tools;

public sealed class BrushService(IToolService tools) : IBrushService, IDisposable
{
    readonly ReactiveProperty<bool> isActive = new(false);

    public Observable<bool> OnDrawModeChange => isActive;

    public bool IsDrawModeActive
    {
        get => isActive.Value;
        set
        {
            // Setting the same mode again must not send another analytics event.
            if (isActive.Value == value) return;
            isActive.Value = value;
            Analytics.Event("game.tool.mode",
                ("brush", new Dictionary<string, object> { [value ? "enter" : "exit"] = tools.CurrentTool?.ToString() ?? "null" }));
        }
    }

    public void Dispose() => isActive.Dispose();
}

/// <summary>The current brush is stored as its name and size in the input context.</summary>
public static class InputExtensions
{
    public static bool IsCurrentBrush(this InputContext context, string name, int size) =>
        context.hasBrushName && context.brushName.Value == name && context.hasBrushSize && context.brushSize.Value == size;

    public static void ReplaceBrush(this InputContext context, string name, int size)
    {
        // Reuses the entity that already has the brush name, so that name and size stay together
        // on one entity.
        var brush = context.brushNameEntity ?? context.CreateEntity();
        brush.ReplaceBrushName(name);
        brush.ReplaceBrushSize(size);
    }
}
