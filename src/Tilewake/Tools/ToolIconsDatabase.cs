using Loom.Drawing;
using Loom.Ui;

namespace Tilewake.Tools;

public interface IToolIconsDatabase
{
    Sprite Get(EToolType type);
}

/// <summary>Each tool has a picture in the sheet of the interface.</summary>
public sealed class ToolIconsDatabase(Skin skin) : IToolIconsDatabase
{
    public Sprite Get(EToolType type)
    {
        string name = "tool/" + Assets.NameOf(type);
        return skin.Atlas.Has(name) ? skin[name] : throw new KeyNotFoundException($"[ToolIconsDatabase] No sprite for tool {type}");
    }
}
