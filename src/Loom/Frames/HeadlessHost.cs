using Loom.Audio;
using Loom.Drawing;
using Loom.Input;

namespace Loom.Frames;

/// <summary>Runs the game without a window and without sound, as fast as it is stepped: for tests and benchmarks.</summary>
public sealed class HeadlessHost : IHost
{
    sealed class Voice : IVoice
    {
        public bool IsPlaying => true;
        public float Volume { get; set; }
        public float Pan { get; set; }
        public void Stop() { }
    }

    sealed class Silence(List<string> played, List<IVoice> voices) : ISpeaker
    {
        public float MasterVolume { get; set; } = 1;

        public IVoice Play(Clip clip, float volume = 1, float pitch = 1, bool loop = false)
        {
            played.Add(clip.Name);
            voices.Add(new Voice { Volume = volume });
            return voices[^1];
        }
    }

    /// <summary>Paints nothing, but tells what each tile would look like.</summary>
    public sealed class Ground(int width, int height) : IGround
    {
        readonly TileLook[] looks = new TileLook[width * height];

        public int Width => width;
        public int Height => height;
        public TileLook this[int x, int y] => looks[x + y * width];
        public void Set(int x, int y, TileLook look) => looks[x + y * width] = look;
        public void Trace(int x, int y, TileTrace trace) { }
        public void Draw(ICanvas canvas, Vector2 center, float pixelsPerTile, double time) { }
        public void Dispose() { }
    }

    public HeadlessHost() => Speaker = new Silence(Played, Voices);

    public Vector2Int ScreenSize { get; set; } = new(1280, 720);
    public InputFrame Input { get; } = new();
    public ISpeaker Speaker { get; }
    public bool IsRealTime => false;
    public bool HasQuit { get; private set; }
    public Action? Closing { get; set; }

    /// <summary>The names of all sounds that were started.</summary>
    public List<string> Played { get; } = [];

    /// <summary>Their voices, in the same order.</summary>
    public List<IVoice> Voices { get; } = [];

    /// <summary>The addresses of all pages that the game has opened.</summary>
    public List<string> Pages { get; } = [];

    public IGround CreateGround(int width, int height, string shaders) => new Ground(width, height);
    public void OpenPage(string address) => Pages.Add(address);
    public void Quit() => HasQuit = true;

    /// <summary>What a window would show after the last step, all but the ground, which only a graphics card can paint.</summary>
    public PixelCanvas Look(FrameLoop loop)
    {
        var canvas = new PixelCanvas(ScreenSize.x, ScreenSize.y);
        loop.Draw(canvas, 1);
        return canvas;
    }
}
