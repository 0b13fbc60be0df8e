using Loom.Drawing;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

/// <summary>Draws to the window. Here alone y turns round.</summary>
sealed unsafe class RaylibCanvas : ICanvas, IDisposable
{
    const string FlashCode = """
        #version 330
        in vec2 fragTexCoord;
        in vec4 fragColor;
        out vec4 finalColor;
        uniform sampler2D texture0;
        uniform vec4 flash;
        void main() {
            vec4 texel = texture(texture0, fragTexCoord) * fragColor;
            finalColor = vec4(mix(texel.rgb, flash.rgb, flash.a), texel.a);
        }
        """;

    sealed class Upload(Texture2D texture, int version)
    {
        public readonly Texture2D Texture = texture;
        public int Version = version;
    }

    readonly Shader flash = LoadShaderFromMemory(null, FlashCode);
    readonly List<Upload> uploads = [];
    readonly Stack<Rect> clips = new();
    readonly float[] flashColor = new float[4];
    readonly int flashPlace;

    public RaylibCanvas() => flashPlace = GetShaderLocation(flash, "flash");

    public Vector2Int Size { get; set; }

    public void Draw(Sprite sprite, Rect target, Color tint, bool flipped = false, Drawing.Material? material = null)
    {
        if (material is not null) tint *= material.Tint;
        var area = sprite.Area;
        var source = new Rectangle(area.x, area.y, flipped ? -area.width : area.width, area.height);
        bool covered = material is { Flash.a: > 0 };
        if (covered)
        {
            var color = material!.Flash;
            (flashColor[0], flashColor[1], flashColor[2], flashColor[3]) = (color.r, color.g, color.b, color.a);
            SetShaderValue(flash, flashPlace, flashColor, ShaderUniformDataType.Vec4);
            BeginShaderMode(flash);
        }
        DrawTexturePro(Handle(sprite.Texture), source, Place(target), Vector2.Zero, 0, Convert(tint));
        if (covered) EndShaderMode();
    }

    public void Draw(Drawing.Texture texture, Rect source, Rect target, Color tint) =>
        DrawTexturePro(Handle(texture), new Rectangle(source.x, source.y, source.width, source.height), Place(target), Vector2.Zero, 0, Convert(tint));

    public void Fill(Rect target, Color color) => DrawRectangleRec(Place(target), Convert(color));

    public void Line(Vector2 start, Vector2 end, float width, Color color) =>
        DrawLineEx(start with { Y = Size.y - start.Y }, end with { Y = Size.y - end.Y }, width, Convert(color));

    public void PushClip(Rect area)
    {
        clips.Push(clips.TryPeek(out var outer) ? outer.Intersect(area) : area);
        Scissor();
    }

    public void PopClip()
    {
        clips.Pop();
        Scissor();
    }

    void Scissor()
    {
        EndScissorMode();
        if (!clips.TryPeek(out var clip)) return;
        var place = Place(clip);
        BeginScissorMode((int)place.X, (int)place.Y, (int)place.Width, (int)place.Height);
    }

    Rectangle Place(Rect r) => new(r.x, Size.y - r.yMax, r.width, r.height);

    static Raylib_cs.Color Convert(Color c)
    {
        static byte part(float f) => (byte)(Math.Clamp(f, 0, 1) * 255 + 0.5f);
        return new(part(c.r), part(c.g), part(c.b), part(c.a));
    }

    Texture2D Handle(Drawing.Texture texture)
    {
        if (texture.Handle is not Upload upload)
        {
            upload = new Upload(GroundPainter.NewTexture(texture.Width, texture.Height), -1);
            uploads.Add(upload);
            texture.Handle = upload;
        }
        if (upload.Version == texture.Version) return upload.Texture;
        upload.Version = texture.Version;
        fixed (byte* pixels = texture.Pixels) UpdateTexture(upload.Texture, pixels);
        return upload.Texture;
    }

    public void Dispose()
    {
        foreach (var upload in uploads) UnloadTexture(upload.Texture);
        UnloadShader(flash);
    }
}
