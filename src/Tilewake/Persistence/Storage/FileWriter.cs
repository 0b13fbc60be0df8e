using Serilog;

namespace Tilewake.Persistence;

/// <summary>Writes files one after the other on a thread of its own, so that no write of a file can overtake another. Each tells the main thread how it ended.</summary>
public sealed class FileWriter : IDisposable
{
    sealed class Job(string path, ByteWriter? bytes, Action<Exception?> completed)
    {
        public string Path => path;
        public ByteWriter? Bytes => bytes;
        public Exception? Fault;
        public void Complete() => completed(Fault);
    }

    readonly BlockingCollection<Job> waiting = [];
    readonly ConcurrentQueue<Job> done = new();
    readonly Thread thread;
    readonly IDisposable hook;

    public FileWriter(FrameLoop loop)
    {
        hook = loop.Add(FramePhase.Update, Tell);
        thread = new Thread(Work) { Name = "FileWriter", IsBackground = true };
        thread.Start();
    }

    /// <param name="bytes">Belongs to the writer until it tells that it is done.</param>
    /// <param name="completed">Runs on the main thread, with the fault or nothing.</param>
    public void Write(string path, ByteWriter bytes, Action<Exception?> completed) => waiting.Add(new(path, bytes, completed));

    /// <summary>Deletes a file after all writes of it that were asked for before.</summary>
    public void Delete(string path, Action<Exception?> completed) => waiting.Add(new(path, null, completed));

    /// <summary>Waits until nothing is left to write.</summary>
    public void Flush()
    {
        using var reached = new ManualResetEventSlim();
        waiting.Add(new("", null, _ => { }) { Fault = null });
        while (!done.Any(job => job.Path == "")) Thread.Sleep(1);
        Tell();
    }

    void Work()
    {
        foreach (var job in waiting.GetConsumingEnumerable())
        {
            try
            {
                if (job.Bytes is { } bytes) SafeFile.Write(job.Path, bytes.Written);
                else if (job.Path != "") File.Delete(job.Path);
            }
            catch (Exception e)
            {
                job.Fault = e;
                Log.Warning(e, "[FileWriter] {File} could not be written", Path.GetFileName(job.Path));
            }
            done.Enqueue(job);
        }
    }

    void Tell()
    {
        while (done.TryDequeue(out var job)) job.Complete();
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
