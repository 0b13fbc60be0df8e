using System.Collections.Concurrent;
using Loom.Frames;
using Serilog;

namespace Tilewake.Persistence;

/// <summary>
/// Changes files one after the other on a thread of its own, so that no write of a file can overtake another. The main thread hears how each
/// of them ended.
/// </summary>
public sealed class FileWriter : IDisposable
{
    sealed class Job(string path, Action run, Action<Exception?> completed, bool isRepeated)
    {
        /// <summary>A later one brings the same file up to date.</summary>
        public volatile bool IsOvertaken;
        public Exception? Fault;

        public string Path => path;
        public Action Run => run;
        public Action<Exception?> Completed => completed;
        public bool IsRepeated => isRepeated;
        public bool IsLeftOut => isRepeated && IsOvertaken;
    }

    const int BytesPerFrame = 1 << 18;

    readonly BlockingCollection<Job> waiting = [];
    readonly ConcurrentQueue<Job> done = new();
    readonly Patience patience = new(1000);
    readonly Thread thread;
    readonly IDisposable hook;

    // As the main thread knows: the last one of each file that is not done, those that failed, and how many were not told yet
    readonly Dictionary<string, Job> latest = [];
    readonly HashSet<Job> failed = [];
    int open, left;

    public FileWriter(FrameLoop loop, IHost host)
    {
        // Without a window time runs faster than any disk, so it waits: there the size of a file tells how many frames a write takes
        hook = loop.Add(FramePhase.Update, host is HeadlessHost ? TellInTime : Tell);
        thread = new Thread(Work) { Name = "FileWriter", IsBackground = true };
        thread.Start();
    }

    /// <summary>Changes a file now or not at all.</summary>
    /// <param name="completed">Runs on the main thread, with the fault or nothing.</param>
    /// <param name="size">How many bytes it writes.</param>
    public void Run(string path, Action change, Action<Exception?> completed, int size = 0)
    {
        left = Math.Max(left, size / BytesPerFrame);
        Begin(new(path, change, completed, isRepeated: false));
    }

    /// <summary>Changes a file, if need be later: <see cref="Retry"/> tries again what failed, unless a later change took its place.</summary>
    /// <param name="completed">Runs on the main thread when it is on the disk.</param>
    public void RunUntilDone(string path, Action change, Action? completed = null) => Begin(new(path, change, fault =>
    {
        if (fault is null) completed?.Invoke();
    }, isRepeated: true));

    void Begin(Job job)
    {
        if (latest.TryGetValue(job.Path, out var before))
        {
            before.IsOvertaken = true;
            failed.Remove(before);
        }
        latest[job.Path] = job;
        Add(job);
    }

    void Add(Job job)
    {
        waiting.Add(job);
        open++;
    }

    /// <summary>Tries again what failed and is still wanted.</summary>
    public void Retry()
    {
        foreach (var job in failed) Add(job);
        failed.Clear();
    }

    /// <summary>Waits until nothing is left to write, and tells how it ended.</summary>
    public void Flush()
    {
        Tell();
        // Who hears of an end may write again
        while (open > 0)
        {
            using var reached = new ManualResetEventSlim();
            Add(new("", reached.Set, _ => { }, isRepeated: false));
            reached.Wait();
            Tell();
        }
        left = 0;
    }

    void Work()
    {
        foreach (var job in waiting.GetConsumingEnumerable())
        {
            if (!job.IsLeftOut) job.Fault = Try(job);
            done.Enqueue(job);
        }
    }

    Exception? Try(Job job)
    {
        while (true)
        {
            try
            {
                job.Run();
                return null;
            }
            catch (Exception e)
            {
                if (Patience.MayPass(e) && !job.IsLeftOut && patience.Wait()) continue;
                Log.Warning(e, "[FileWriter] {File} could not be written", Path.GetFileName(job.Path));
                return e;
            }
        }
    }

    void TellInTime()
    {
        if (left > 0) left--;
        else Flush();
    }

    void Tell()
    {
        while (done.TryDequeue(out var job))
        {
            open--;
            if (job.IsLeftOut) continue;
            if (job is { Fault: not null, IsRepeated: true }) failed.Add(job);
            else if (latest.GetValueOrDefault(job.Path) == job) latest.Remove(job.Path);
            job.Completed(job.Fault);
        }
    }

    /// <summary>Ends when all that was asked for is on the disk, or cannot get there.</summary>
    public void Dispose()
    {
        Flush();
        Retry();
        Flush();
        waiting.CompleteAdding();
        thread.Join();
        hook.Dispose();
        waiting.Dispose();
    }
}
