using Loom.Drawing;
using Serilog;
using Tilewake.World;

namespace Tilewake.Persistence;

/// <summary>The map of a slot in small: one colour a tile.</summary>
[ByteDataContext("PreviewVo")]
public sealed partial class PreviewVo : IByteConvertable
{
    [ByteDataIndex(0)] public int Height { get; set; }
    [ByteDataIndex(1)] public int Width { get; set; }
    [ByteDataIndex(2)] public ETileType[] TileTypes { get; set; } = [];

    public bool IsSound => Width > 0 && Height > 0 && (long)Width * Height == TileTypes.Length && GameStateCheck.AreKnown(TileTypes);
}

public sealed class PreviewDao(DataFiles files, int slotId) : AByteConvertableDao<PreviewVo>(files, "preview" + slotId);

public interface IWorldPreviewService
{
    bool HasPreview(int slotId);
    Texture? GetPreview(int slotId);

    /// <summary>Takes a picture of the map as it is now.</summary>
    /// <returns>Saves the picture in the slot. Call it when the world itself is saved.</returns>
    Action SaveCurrentPreview(int slotId);

    void RemovePreview(int slotId);
}

public sealed class WorldPreviewService(IMap map, ITilePreviewColorDatabase colors, DataFiles files) : IWorldPreviewService
{
    readonly Dictionary<int, Texture?> previews = [];

    PreviewDao DaoOf(int slotId) => new(files, slotId);

    public bool HasPreview(int slotId) => GetPreview(slotId) is not null;

    public Texture? GetPreview(int slotId)
    {
        if (previews.TryGetValue(slotId, out var preview)) return preview;
        preview = Load(slotId);
        // If the file exists but couldn't be read, another program may be using it: the next call tries again
        if (preview is not null || !DaoOf(slotId).Exists()) previews.Add(slotId, preview);
        return preview;
    }

    // A damaged picture counts as missing. The world of the slot can still be loaded
    Texture? Load(int slotId)
    {
        try
        {
            var preview = DaoOf(slotId).Load(new());
            if (preview.IsSound) return Paint(slotId, preview);
        }
        catch (Exception e) { Log.Information("[WorldPreviewService] {Fault}", e.Message); }
        return null;
    }

    Texture Paint(int slotId, PreviewVo preview)
    {
        // Textures keep their memory on the graphics card, so the next picture of the slot uses the same texture
        var texture = previews.GetValueOrDefault(slotId) is { } last && (last.Width, last.Height) == (preview.Width, preview.Height)
            ? last : new Texture("preview" + slotId, preview.Width, preview.Height);
        for (int i = 0; i < preview.TileTypes.Length; i++)
        {
            var color = colors.GetTileColor(preview.TileTypes[i]);
            // The first row of a picture is at its top, that of a map at its bottom
            int at = (i % preview.Width + (preview.Height - 1 - i / preview.Width) * preview.Width) * 4;
            texture.Pixels[at] = (byte)(color.r * 255 + 0.5f);
            texture.Pixels[at + 1] = (byte)(color.g * 255 + 0.5f);
            texture.Pixels[at + 2] = (byte)(color.b * 255 + 0.5f);
            texture.Pixels[at + 3] = 255;
        }
        texture.Touch();
        return texture;
    }

    public Action SaveCurrentPreview(int slotId)
    {
        var preview = new PreviewVo { Width = map.RectPoints.width, Height = map.RectPoints.height, TileTypes = map.TileTypes.GetState() };
        return () =>
        {
            DaoOf(slotId).Save(preview);
            previews[slotId] = Paint(slotId, preview);
        };
    }

    public void RemovePreview(int slotId)
    {
        previews[slotId] = null;
        DaoOf(slotId).Remove();
    }
}
