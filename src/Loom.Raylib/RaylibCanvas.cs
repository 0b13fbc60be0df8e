/*
 * Turns sprites, fills and lines into four-cornered shapes that share one shader and the batch of
 * rlgl. Sprites and fills pass through Square, which draws them at once or, between BeginShadows
 * and EndShadows, only records them; lines go straight to Corner. Handle copies a picture to the
 * graphics card when it is first drawn or its version has changed. Size must be set before
 * anything is drawn or clipped, since y is turned round with its height. Begin resets the state
 * that the drawing calls share.
 */
using Loom.Drawing;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

/// <summary>
/// Draws to the window. Everything is a textured square; each of its corners (vertices) carries the colour that covers the sprite, so that
/// a thousand blinking things still go to the graphics card in one batch. Here y is turned round, since the window library counts it from
/// the top.
/// </summary>
sealed unsafe class RaylibCanvas : ICanvas, IDisposable
{
    /// <summary>
    /// The z of a corner carries data, not a position, so the depth is worked out separately. For a
    /// shadow the whole part of -z is its order and the fraction picks the least alpha: -1.5 gives
    /// order 1 and 0.27, while -3 gives order 3 and 0.01.
    /// </summary>
    const string CornerCode = """
        // z holds red, green, blue and strength of the colour that covers the sprite, six bits each. With full strength it is the
        // colour of dyed cloth instead. Below 0 the square is a shadow
        in vec3 vertexPosition;
        in vec2 vertexTexCoord;
        in vec4 vertexColor;
        out vec2 place;
        out vec4 tint, cover;
        out float least;
        uniform mat4 mvp;
        void main() {
            float order = -vertexPosition.z;
            least = order <= 0.0 ? 0.0 : fract(order) > 0.25 ? 0.27 : 0.01;
            place = vertexTexCoord;
            tint = vertexColor;
            cover = order > 0.0 ? vec4(0.0) : mod(floor(vertexPosition.z / vec4(262144.0, 4096.0, 64.0, 1.0)), 64.0) / 63.0;
            gl_Position = mvp * vec4(vertexPosition.xy, 0.0, 1.0);
            gl_Position.z = max(0.0, floor(order)) / 65536.0;
        }
        """;

    /// <summary>
    /// Only a strength of 63/63 exceeds 0.99 and means dyed cloth: texels close to the two cloth
    /// colours are replaced, and the others keep their own. Any lower strength blends the whole
    /// sprite towards the cover.
    /// </summary>
    static readonly string pixelCode = $$"""
        in vec2 place;
        in vec4 tint, cover;
        in float least;
        out vec4 color;
        uniform sampler2D texture0;
        const vec3 clothLight = {{ToVector(Drawing.Material.ClothLight)}};
        const vec3 clothShade = {{ToVector(Drawing.Material.ClothShade)}};
        const vec3 shade = {{ToVector(Drawing.Material.Shade(Color.white))}};
        void main() {
            vec4 texel = texture(texture0, place);
            float strength = cover.a;
            if (strength > 0.99) {
                if (distance(texel.rgb, clothLight) < 0.01) texel.rgb = cover.rgb;
                else if (distance(texel.rgb, clothShade) < 0.01) texel.rgb = cover.rgb * shade;
                strength = 0.0;
            }
            texel *= tint;
            if (texel.a < least) discard;
            color = vec4(mix(texel.rgb, cover.rgb, strength), texel.a);
        }
        """;

    /// <summary>
    /// The list of uploads would keep each picture alive if this reference were strong. Version
    /// starts at -1 so that a picture of version 0 still gets its first copy.
    /// </summary>
    sealed class Upload(Drawing.Texture picture)
    {
        readonly WeakReference owner = new(picture);

        public readonly Texture2D Texture = Textures.New(picture.Width, picture.Height);
        public int Version = -1;

        public bool IsWanted => owner.IsAlive;
    }

    /// <summary>
    /// This and the white texture are made on the graphics card as the canvas is constructed, so
    /// the window must be open by then.
    /// </summary>
    readonly Shader shader = Shaders.Load("sprites", pixelCode, CornerCode);
    readonly Texture2D white = Textures.New(1, 1, Raylib_cs.Color.White);
    readonly List<Upload> uploads = [];
    readonly Stack<Rect> clips = new();
    readonly List<(Texture2D Texture, Rect Source, Rect Target)> shadows = [];
    bool isShadow;

    public Vector2Int Size { get; set; }

    /// <summary>Begins a picture, and closes what a failed drawing has left open in the last one.</summary>
    public void Begin()
    {
        // If a drawing failed before EndShadows, sprites would otherwise still be recorded instead
        // of drawn.
        isShadow = false;
        Rlgl.DisableDepthTest();
        clips.Clear();
        EndScissorMode();
        Resume();
    }

    /// <summary>Restores the state of the graphics card after other code has drawn.</summary>
    public void Resume() => BeginShaderMode(shader);

    public void Draw(Sprite sprite, Rect target, Color tint, bool flipped = false, Drawing.Material? material = null)
    {
        // A flash goes before cloth. Its limit of 0.98 packs to 62 of 63, about 0.984, which the
        // shader still takes for a flash.
        var cover = material switch
        {
            null => Color.clear,
            { Flash.a: <= 0, Cloth.a: > 0 } => material.Cloth,
            // The shader takes full strength for dyed cloth
            _ => material.Flash.WithAlpha(Math.Min(material.Flash.a, 0.98f)),
        };
        Square(Handle(sprite.Texture), sprite.Area, target, tint * (material?.Tint ?? Color.white), flipped, cover);
    }

    public void Draw(Drawing.Texture texture, Rect source, Rect target, Color tint) =>
        Square(Handle(texture), source, target, tint, isFlipped: false, Color.clear);

    public void Fill(Rect target, Color color) => Square(white, new(0, 0, 1, 1), target, color, isFlipped: false, Color.clear);

    public void Line(Vector2 start, Vector2 end, float width, Color color)
    {
        // Without a length there is no direction, and Normalize would give NaN.
        if (start == end) return;
        var along = Vector2.Normalize(end - start) * width / 2;
        // A quarter turn of half the width: from (0, 0) to (10, 0) with width 4, side is (0, 2)
        // and the corners lie at y 2 and -2.
        var side = new Vector2(-along.Y, along.X);
        BeginShape(white, color);
        Corner(0, 0, start + side, 0);
        Corner(0, 0, start - side, 0);
        Corner(0, 0, end - side, 0);
        Corner(0, 0, end + side, 0);
        Rlgl.End();
    }

    void Square(Texture2D texture, Rect source, Rect target, Color tint, bool isFlipped, Color cover)
    {
        // Tint and cover are not recorded, since EndShadows draws with white and uses z for the
        // order.
        if (isShadow) shadows.Add((texture, source, target));
        else Square(texture, source, target, tint, isFlipped, Pack(cover));
    }

    static string ToVector(Color color) => $"vec3({color.r}, {color.g}, {color.b})";

    /// <summary>
    /// Six bits for each part make at most 24, which a float holds exactly. Opaque red gives 63
    /// &lt;&lt; 18 | 63 = 16515135.
    /// </summary>
    static float Pack(Color cover) =>
        cover.a <= 0 ? 0 : Bits(cover.r, 6) << 18 | Bits(cover.g, 6) << 12 | Bits(cover.b, 6) << 6 | Bits(cover.a, 6);

    void Square(Texture2D texture, Rect source, Rect target, Color tint, bool isFlipped, float cover)
    {
        // Edges are rounded rather than sizes, so that squares with a common edge meet without a
        // gap. Floor sends halves the same way: 2.5 becomes 3 and -2.5 becomes -2.
        float left = MathF.Floor(target.x + 0.5f), right = MathF.Floor(target.xMax + 0.5f);
        float bottom = MathF.Floor(target.y + 0.5f), top = MathF.Floor(target.yMax + 0.5f);
        float u0 = source.x / texture.Width, u1 = source.xMax / texture.Width;
        float v0 = source.y / texture.Height, v1 = source.yMax / texture.Height;
        // Only the texture is mirrored; the corners keep their order.
        if (isFlipped) (u0, u1) = (u1, u0);
        BeginShape(texture, tint);
        Corner(u0, v0, new(left, top), cover);
        Corner(u0, v1, new(left, bottom), cover);
        Corner(u1, v1, new(right, bottom), cover);
        Corner(u1, v0, new(right, top), cover);
        Rlgl.End();
    }

    /// <summary>
    /// The caller must add four corners and then call Rlgl.End. The colour holds for all four.
    /// </summary>
    static void BeginShape(Texture2D texture, Color tint)
    {
        Rlgl.SetTexture(texture.Id);
        Rlgl.Begin(DrawMode.Quads);
        Rlgl.Color4ub((byte)Bits(tint.r, 8), (byte)Bits(tint.g, 8), (byte)Bits(tint.b, 8), (byte)Bits(tint.a, 8));
    }

    /// <summary>
    /// Rounds to the nearest step after clamping: 0.5 becomes 128 with 8 bits and 32 with 6.
    /// </summary>
    static int Bits(float part, int count) => (int)(Math.Clamp(part, 0, 1) * ((1 << count) - 1) + 0.5f);

    void Corner(float u, float v, Vector2 place, float cover)
    {
        // Vertex3f completes the corner with the texture place set last, so this has to come
        // first.
        Rlgl.TexCoord2f(u, v);
        Rlgl.Vertex3f(place.X, Size.y - place.Y, cover);
    }

    public void PushClip(Rect area)
    {
        // The top of the stack is already cut by all clips below it, so Clip needs to look at that
        // one only.
        clips.Push(clips.TryPeek(out var outer) ? outer.Intersect(area) : area);
        Clip();
    }

    public void PopClip()
    {
        // Needs a matching PushClip: Pop throws on an empty stack.
        clips.Pop();
        Clip();
    }

    void Clip()
    {
        // Ending the old clip also draws what is batched, so earlier squares are still cut by the
        // clip they were drawn under.
        EndScissorMode();
        if (!clips.TryPeek(out var clip)) return;
        // Rounded just as in Square, so that a clip and a square with the same edges cover the
        // same pixels.
        int left = (int)MathF.Floor(clip.x + 0.5f), right = (int)MathF.Floor(clip.xMax + 0.5f);
        int bottom = (int)MathF.Floor(clip.y + 0.5f), top = (int)MathF.Floor(clip.yMax + 0.5f);
        BeginScissorMode(left, Size.y - top, right - left, top - bottom);
    }

    public void BeginShadows()
    {
        shadows.Clear();
        isShadow = true;
    }

    /// <summary>
    /// Draws the shadows: dark middles first, then their rims. Each lies a little deeper than the last, so that the depth test keeps pixels
    /// from being shaded twice.
    /// </summary>
    public void EndShadows()
    {
        isShadow = false;
        // The depth test applies when a batch is drawn, not when a square is added. So the batch
        // is emptied before the test is switched on, and again before it is switched off.
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableDepthTest();
        int order = 0;
        // Two shadows get z -1.5 and -2.5 for their middles, then -3 and -4 for their rims. A rim
        // therefore fills only pixels that no middle has taken.
        foreach (float rim in (ReadOnlySpan<float>)[0.5f, 0])
            foreach (var (texture, source, target) in shadows)
                Square(texture, source, target, Color.white, isFlipped: false, -++order - rim);
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableDepthTest();
    }

    Texture2D Handle(Drawing.Texture texture)
    {
        if (texture.Handle is not Upload upload)
        {
            // Textures whose pictures are gone are freed here, when a new one is made
            foreach (var old in uploads)
                if (!old.IsWanted) UnloadTexture(old.Texture);
            uploads.RemoveAll(old => !old.IsWanted);
            texture.Handle = upload = new Upload(texture);
            uploads.Add(upload);
        }
        // Pixels are copied only when the version differs, so a change to them shows only once the
        // version has changed too.
        if (upload.Version == texture.Version) return upload.Texture;
        upload.Version = texture.Version;
        // Pinned, since the library reads through a bare pointer. It checks no length, so Pixels
        // must fill the whole texture.
        fixed (byte* pixels = texture.Pixels) UpdateTexture(upload.Texture, pixels);
        return upload.Texture;
    }

    /// <summary>
    /// Must run while the window is still open, as the graphics card's objects are freed through
    /// it.
    /// </summary>
    public void Dispose()
    {
        foreach (var upload in uploads) UnloadTexture(upload.Texture);
        UnloadTexture(white);
        UnloadShader(shader);
    }
}
