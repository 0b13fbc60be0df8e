using System.Text.Json;
using Loom.Drawing;
using Loom.Ui;
using Tilewake.Outside;

namespace Tilewake;

/// <summary>
/// The pictures that the whole game shares. Each sheet is loaded when it is first used (lazy loading): a missing one throws an exception
/// there, not in the constructor.
/// </summary>
public sealed class Assets(string folder) : IAssets, IDisposable
{
    readonly Dictionary<Sprite, Sprite[]?> sizes = [];
    PixelFont? font;
    Skin? skin;
    SpriteAtlas? world, far, theatre;
    string[]? groundLooks;

    public PixelFont Font => font ??= PixelFont.Load(Path("sprites", "font.json"));
    public Skin Skin => skin ??= new(SpriteAtlas.Load(Path("sprites", "ui.json")));
    public SpriteAtlas World => world ??= SpriteAtlas.Load(Path("sprites", "world.json"));

    /// <summary>The sprites for the plays that the game shows instead of ads.</summary>
    public SpriteAtlas Theatre => theatre ??= SpriteAtlas.Load(Path("sprites", "theatre.json"));

    /// <summary>Small sprites for the far view, one for each family of things.</summary>
    public SpriteAtlas Far => far ??= SpriteAtlas.Load(Path("sprites", "far.json"));

    /// <summary>
    /// Smaller pictures of a building, field or unit (levels of detail), the largest first. They take the place of the far view's sprite
    /// while the player has zoomed out only a little. Other things have none.
    /// </summary>
    public Sprite[]? Sizes(Sprite? near)
    {
        if (near is null) return null;
        string name = near.Name + "/far";
        if (!sizes.TryGetValue(near, out var found)) sizes.Add(near, found = HasFarSprite(name) ? Far.Variants(name) : null);
        return found;
    }

    /// <summary>The sprites that a name in a table stands for: "tree" for all of tree/0, tree/1 and so on, "wheat/0" for one.</summary>
    public Sprite[] Looks(string name) => name.Contains('/') ? [World[name]] : World.Variants(name);

    /// <summary>"ShallowWater" is drawn as "shallow-water".</summary>
    public static string NameOf(Enum thing) => JsonNamingPolicy.KebabCaseLower.ConvertName(thing.ToString());

    public string Path(params ReadOnlySpan<string> parts) => System.IO.Path.Combine([folder, .. parts]);

    public bool HasSprite(string name) => World.Has(name) || World.Has(name + "/0");
    public bool HasFarSprite(string name) => Far.Has(name + "/0");
    public IReadOnlyList<string> GroundLooks => groundLooks ??= [.. GroundKind.Read(Path("shaders")).Select(kind => kind.Name)];

    public bool HasSign(string name) => Skin.Atlas.Has(name);
    public bool HasCostume(string name) => new Wardrobe(this).Find(name).Frames.Length > 0;

    /// <summary>Loads the sprites that the game scene needs, all sheets at once, and returns the progress in each frame.</summary>
    /// <param name="frameTime">How many milliseconds a frame waits for them.</param>
    public IEnumerable<float> Load(int frameTime)
    {
        Texture[] textures = [Skin.Atlas.Texture, World.Texture, Far.Texture];
        Task[] reading = [.. textures.Select(texture => Task.Run(() => { _ = texture.Pixels; }))];
        for (int i = 0; i < reading.Length; i++)
        {
            while (!reading[i].Wait(frameTime)) yield return (float)i / reading.Length;
            yield return (i + 1f) / reading.Length;
        }
    }

    // Doesn't leave the pixels to the garbage collector: a thread may still refer to the last task of Load, and with it to a texture
    public void Dispose()
    {
        skin?.Atlas.Texture.Release();
        world?.Texture.Release();
        far?.Texture.Release();
        theatre?.Texture.Release();
    }
}
