using System.Text.Json;
using System.Text.Json.Serialization;
using Serilog;

namespace Loom.Drawing;

/// <summary>Sprites by name, from a picture and the list beside it. In place of a missing one a glaring placeholder is drawn.</summary>
public sealed class SpriteAtlas
{
    internal sealed record Entry(string name, int x, int y, int width, int height, float pivotX, float pivotY, int[]? border);

    internal sealed record Sheet(Entry[] sprites);

    readonly Dictionary<string, Sprite> sprites;
    readonly Sprite missing;

    public SpriteAtlas(Texture texture, IEnumerable<Sprite> sprites)
    {
        this.sprites = sprites.ToDictionary(s => s.Name);
        Texture = texture;
        var check = new Texture("missing", 2, 2);
        byte[] pink = [255, 0, 255, 255], red = [255, 0, 0, 255];
        for (int i = 0; i < 4; i++) (i is 0 or 3 ? pink : red).CopyTo(check.Pixels, i * 4);
        missing = new Sprite("missing", check, new(0, 0, 2, 2));
    }

    public Texture Texture { get; }

    /// <param name="file">The list; the picture has the same name and ends in ".png".</param>
    public static SpriteAtlas Load(string file)
    {
        var texture = Texture.Load(Path.ChangeExtension(file, ".png"));
        var sheet = JsonSerializer.Deserialize(File.ReadAllBytes(file), DrawingJson.Default.Sheet)
            ?? throw new InvalidDataException($"[SpriteAtlas] {file} is empty");
        return new(texture, sheet.sprites.Select(s => new Sprite(s.name, texture, new(s.x, s.y, s.width, s.height), new(s.pivotX, s.pivotY),
            s.border is [var l, var b, var r, var t] ? new(l, b, r, t) : default)));
    }

    public bool Has(string name) => sprites.ContainsKey(name);

    public Sprite this[string name]
    {
        get
        {
            if (sprites.TryGetValue(name, out var sprite)) return sprite;
            Log.Warning("[SpriteAtlas] {Texture} has no sprite {Sprite}", Texture.Name, name);
            return sprites[name] = missing;
        }
    }

    /// <summary>"tree/0", "tree/1" and so on, as far as they go.</summary>
    public Sprite[] Variants(string name)
    {
        var found = new List<Sprite>();
        while (sprites.TryGetValue($"{name}/{found.Count}", out var sprite)) found.Add(sprite);
        return found.Count > 0 ? [.. found] : [this[name + "/0"]];
    }
}

[JsonSerializable(typeof(SpriteAtlas.Sheet))]
[JsonSerializable(typeof(PixelFont.FontSheet))]
sealed partial class DrawingJson : JsonSerializerContext;
