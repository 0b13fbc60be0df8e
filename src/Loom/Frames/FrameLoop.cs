using Loom.Drawing;
using Serilog;

namespace Loom.Frames;

/// <summary>
/// Runs the frames of the game, phase by phase. <see cref="Add"/> adds an action to a phase; dispose the returned object to remove it.
/// Hosts call <see cref="Step"/> 30 times a second of game time and <see cref="Draw"/> as often as the screen wants it.
/// </summary>
public sealed class FrameLoop
{
    sealed class Entry<T>(T action, int order) : IDisposable where T : Delegate
    {
        public T? Action { get; private set; } = action;
        public int Order => order;
        public void Dispose() => Action = null;
    }

    /// <summary>Entries by order. What is added while they run has its first turn in the next run.</summary>
    sealed class Line<T> where T : Delegate
    {
        readonly List<Entry<T>> entries = [], added = [];

        public IDisposable Add(T action, int order)
        {
            var entry = new Entry<T>(action, order);
            added.Add(entry);
            return entry;
        }

        public List<Entry<T>> Current()
        {
            entries.RemoveAll(e => e.Action is null);
            foreach (var entry in added) entries.Insert(entries.FindLastIndex(e => e.Order <= entry.Order) + 1, entry);
            added.Clear();
            return entries;
        }
    }

    const int MuchGarbage = 48 << 10;

    readonly Line<Action>[] phases = [.. Enum.GetValues<FramePhase>().Select(_ => new Line<Action>())];
    readonly Line<Action<ICanvas, float>> pictures = new();

    public Clock Clock { get; } = new();
    public Garbage Garbage { get; } = new();

    /// <summary>Raised with the exception of an entry; the other entries of its phase still run.</summary>
    public event Action<Exception>? Failed;

    /// <summary>Lower orders run first, equal ones in the order in which they were added.</summary>
    public IDisposable Add(FramePhase phase, Action action, int order = 0) => phases[(int)phase].Add(action, order);

    /// <summary>The action gets a number from 0 to 1 for interpolation: how far the picture is between the last two frames.</summary>
    public IDisposable AddDrawing(Action<ICanvas, float> draw, int order = 0) => pictures.Add(draw, order);

    public void Step()
    {
        Clock.Advance();
        foreach (var phase in phases)
            foreach (var entry in phase.Current())
            {
                try { entry.Action?.Invoke(); }
                catch (Exception e) { Report(e); }
            }
        Garbage.Collect(MuchGarbage);
    }

    public void Draw(ICanvas canvas, float blend)
    {
        foreach (var entry in pictures.Current())
        {
            try { entry.Action?.Invoke(canvas, blend); }
            catch (Exception e) { Report(e); }
        }
    }

    void Report(Exception e)
    {
        Log.Error(e, "[FrameLoop] A part of the frame failed");
        Failed?.Invoke(e);
    }
}
