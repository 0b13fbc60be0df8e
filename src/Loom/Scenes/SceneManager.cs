using Loom.Frames;
using Serilog;

namespace Loom.Scenes;

/// <summary>
/// A part of the program that is loaded and left as a whole. Load works in small steps, one a frame, and each returns how far it is. Then
/// Compose makes the objects of the scene, which together are its context.
/// </summary>
/// <param name="RunsAtOnce">
/// Whether Compose is called as soon as the scene is loaded. Otherwise the context must be asked for by its name.
/// </param>
public sealed record Scene(
    string Name, Func<IEnumerable<float>> Load, string ContextName, Func<IDisposable> Compose, bool RunsAtOnce = false);

public sealed class SceneOperation
{
    public float Progress { get; internal set; }
    public event Action? Completed;

    internal void Complete()
    {
        Progress = 1;
        Completed?.Invoke();
    }
}

/// <summary>Loads, composes and ends scenes.</summary>
public sealed class SceneManager : IDisposable
{
    readonly Dictionary<string, Scene> scenes = [];
    readonly Dictionary<string, IDisposable?> loaded = [];
    readonly Queue<IEnumerator<float>> work = new();
    readonly IDisposable hook;

    public SceneManager(FrameLoop loop) => hook = loop.Add(FramePhase.Update, Run, 50);

    public string? ActiveScene { get; private set; }

    /// <summary>Raised with the exception when loading, composing or ending a scene fails, or the callback after it.</summary>
    public event Action<Exception>? Failed;

    public void Define(Scene scene) => scenes.Add(scene.Name, scene);
    public bool IsLoaded(string name) => loaded.ContainsKey(name);

    public void SetActive(string name) =>
        ActiveScene = IsLoaded(name) ? name : throw new InvalidOperationException($"[SceneManager] The scene {name} is not loaded");

    public SceneOperation Load(string name)
    {
        var scene = scenes[name];
        return Start(scene.Load, () =>
        {
            loaded[name] = null;
            ActiveScene ??= name;
            if (scene.RunsAtOnce) loaded[name] = scene.Compose();
        });
    }

    public SceneOperation Unload(string name) => Start(() => [0.5f], () =>
    {
        if (!loaded.Remove(name, out var context)) return;
        if (ActiveScene == name) ActiveScene = null;
        context?.Dispose();
    });

    /// <summary>
    /// Lets frames pass. If a listener of <see cref="SceneOperation.Completed"/> throws, <see cref="Failed"/> is raised as for any fault of
    /// a scene.
    /// </summary>
    public SceneOperation Wait(int frames) => Start(() => Enumerable.Repeat(1f, frames), () => { });

    /// <returns>False when no loaded scene has a context of that name.</returns>
    public bool RunContext(string name)
    {
        var scene = loaded.Keys.Select(key => scenes[key]).FirstOrDefault(s => s.ContextName == name);
        if (scene is null) return false;
        loaded[scene.Name] ??= scene.Compose();
        return true;
    }

    SceneOperation Start(Func<IEnumerable<float>> load, Action finish)
    {
        var operation = new SceneOperation();
        work.Enqueue(steps().GetEnumerator());
        return operation;

        IEnumerable<float> steps()
        {
            foreach (float progress in load()) yield return operation.Progress = progress;
            finish();
            operation.Complete();
        }
    }

    void Run()
    {
        if (!work.TryPeek(out var current)) return;
        try
        {
            if (current.MoveNext()) return;
        }
        catch (Exception e)
        {
            Log.Fatal(e, "[SceneManager] A scene failed");
            Failed?.Invoke(e);
        }
        work.Dequeue().Dispose();
    }

    /// <summary>Ends all scenes, the latest first.</summary>
    public void Dispose()
    {
        hook.Dispose();
        foreach (var context in loaded.Values.Reverse())
        {
            try { context?.Dispose(); }
            catch (Exception e) { Log.Error(e, "[SceneManager] A scene did not end well"); }
        }
        loaded.Clear();
    }
}
