using System.Collections.Concurrent;
using Loom.Frames;
using Serilog;

namespace Tilewake.Persistence;

/// <summary>
/// Writes files one after the other on a thread of its own, so that no write of a file can overtake another. The main thread hears how each
/// of them ended.
/// </summary>
public sealed class FileWriter : IDisposable
{
    sealed record Job(Action Run, Action<Exception?> Completed)
    {
        public Exception? Fault;
    }

    readonly BlockingCollection<Job> waiting = [];
    readonly ConcurrentQueue<Job> done = new();
    readonly Thread thread;
    readonly IDisposable hook;
    int open;                                 // asked for and not told yet, as the main thread knows

    public FileWriter(FrameLoop loop, IHost host)
    {
        // Without a window time runs faster than any disk, so it waits: a write always takes one frame there
        hook = loop.Add(FramePhase.Update, host is HeadlessHost ? Flush : Tell);
        thread = new Thread(Work) { Name = "FileWriter", IsBackground = true };
        thread.Start();
    }

    /// <param name="bytes">Belong to the writer until it tells that it is done.</param>
    /// <param name="completed">Runs on the main thread, with the fault or nothing.</param>
    public void Write(string path, ReadOnlyMemory<byte> bytes, Action<Exception?> completed, bool keepsBackup = true) =>
        Add(new(() => FileUtils.WriteAllBytes(path, bytes.Span, keepsBackup), completed));

    /// <summary>Deletes a file after all writes of it that were asked for before.</summary>
    public void Delete(string path) => Add(new(() => File.Delete(path), _ => { }));

    void Add(Job job)
    {
        waiting.Add(job);
        open++;
    }

    /// <summary>Waits until nothing is left to write, and tells how it ended.</summary>
    public void Flush()
    {
        if (open == 0) return;
        using var reached = new ManualResetEventSlim();
        Add(new(reached.Set, _ => { }));
        reached.Wait();
        Tell();
    }

    void Work()
    {
        foreach (var job in waiting.GetConsumingEnumerable())
        {
            try { job.Run(); }
            catch (Exception e)
            {
                job.Fault = e;
                Log.Warning(e, "[FileWriter] A file could not be written");
            }
            done.Enqueue(job);
        }
    }

    void Tell()
    {
        while (done.TryDequeue(out var job))
        {
            open--;
            job.Completed(job.Fault);
        }
    }

    /// <summary>Ends when all that was asked for is on the disk.</summary>
    public void Dispose()
    {
        waiting.CompleteAdding();
        thread.Join();
        Tell();
        hook.Dispose();
        waiting.Dispose();
    }
}
