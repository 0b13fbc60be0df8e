using Serilog;
using Tilewake.Ui.Framework;

namespace Tilewake.Loading;

/// <summary>A step of loading. It calls complete once, when it has finished.</summary>
public interface IProcess
{
    void Do(Action complete);
}

public interface IProcessor
{
    IProcessor AddProcess(IProcess process);
    IProgressable DoProcess();
}

/// <summary>Runs steps one after the other. Its progress is the average of all steps that report theirs.</summary>
public sealed class LoadingProcessor : IProcessor, IProgressable
{
    readonly Queue<IProcess> processes = new();
    readonly List<IProgressable> progressables = [];

    public float Progress => progressables.Count == 0 ? 0 : progressables.Average(p => p.Progress);

    public IProcessor AddProcess(IProcess process)
    {
        processes.Enqueue(process);
        if (process is IProgressable progressable) progressables.Add(progressable);
        return this;
    }

    public IProgressable DoProcess()
    {
        processes.Dequeue().Do(() =>
        {
            if (processes.Count > 0) DoProcess();
            else Log.Information("[LoadingProcessor] Done");
        });
        return this;
    }
}
