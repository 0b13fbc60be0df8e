using System.Collections.Concurrent;
using Loom.Frames;
using Serilog;

namespace Tilewake.Persistence;

/// <summary>
/// Changes files one after the other on a thread of its own (a producer-consumer queue), so that no write of a file can overtake another.
/// Results are reported on the main thread.
/// </summary>
public sealed class FileWriter : IDisposable
{
    sealed class Job(string path, Action<bool> run, Action<Exception?> completed, bool isRepeated)
    {
        /// <summary>A later job changes the same file.</summary>
        public volatile bool IsOvertaken;
        public Exception? Fault;

        public string Path => path;
        public Action<bool> Run => run;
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

    // Only for the main thread: the last unfinished job of each file, the failed jobs, and how many jobs aren't reported yet
    readonly Dictionary<string, Job> latest = [];
    readonly HashSet<Job> failed = [];
    int open;

    // Only if the game runs faster than real time: after how many frames the main thread waits for all jobs
    int framesLeft;

    public FileWriter(FrameLoop loop, IHost host)
    {
        // A game that runs faster than real time would leave the disk behind. So the main thread waits for a write after a number of frames
        // that depends on its size (back-pressure)
        hook = loop.Add(FramePhase.Update, host.IsRealTime ? Tell : TellInTime);
        thread = new Thread(Work) { Name = "FileWriter", IsBackground = true };
        thread.Start();
    }

    /// <summary>Tries to change a file, for a second if another program is using it.</summary>
    /// <param name="change">Gets whether the second is over, so that this is the last try.</param>
    /// <param name="completed">Runs on the main thread, with the exception or, after success, null.</param>
    /// <param name="size">How many bytes it writes.</param>
    public void Run(string path, Action<bool> change, Action<Exception?> completed, int size = 0)
    {
        framesLeft = Math.Max(framesLeft, size / BytesPerFrame);
        Begin(new(path, change, completed, isRepeated: false));
    }

    /// <summary>
    /// Changes a file, if need be later: <see cref="Retry"/> tries again what failed, unless a later change took its place.
    /// </summary>
    public void RunUntilDone(string path, Action<bool> change) => Begin(new(path, change, _ => { }, isRepeated: true));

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

    /// <summary>Tries failed jobs again, unless a later job has changed the same file.</summary>
    public void Retry()
    {
        foreach (var job in failed) Add(job);
        failed.Clear();
    }

    /// <summary>Waits until all jobs are finished, and reports their results.</summary>
    public void Flush()
    {
        Tell();
        // A Completed callback may add new jobs
        while (open > 0)
        {
            using var reached = new ManualResetEventSlim();
            Add(new("", _ => reached.Set(), _ => { }, isRepeated: false));
            reached.Wait();
            Tell();
        }
        framesLeft = 0;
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
        bool isLastTry = false;
        while (true)
        {
            long begun = Environment.TickCount64;
            try
            {
                job.Run(isLastTry);
                return null;
            }
            catch (Exception e)
            {
                if (!isLastTry && Patience.MayPass(e) && !job.IsLeftOut)
                {
                    isLastTry = !patience.Wait(begun);
                    continue;
                }
                Log.Warning(e, "[FileWriter] {File} could not be written", Path.GetFileName(job.Path));
                return e;
            }
        }
    }

    void TellInTime()
    {
        if (framesLeft > 0) framesLeft--;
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

    /// <summary>Tries failed jobs once more, and returns when all have finished or failed.</summary>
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
