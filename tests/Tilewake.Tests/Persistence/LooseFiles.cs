/*
 * Builds the file writer and the data files on a frame loop and a signal bus of their own, so that
 * a test decides with Step when a frame passes. Error windows that the files ask for are collected
 * in Told.
 */
using Loom.Frames;
using Loom.Signals;
using Tilewake.Messages;

namespace Tilewake.Tests.Persistence;

/// <summary>The classes that store the player's files, without the rest of the game.</summary>
public sealed class LooseFiles : IDisposable
{
    readonly FrameLoop loop = new();
    readonly SignalBus signalBus = new();

    public LooseFiles(string folder)
    {
        signalBus.Declare<SignalOpenErrorWindow>(optional: true);
        signalBus.Subscribe<SignalOpenErrorWindow>(Told.Add);
        Writer = new(loop, new HeadlessHost());
        Files = new(new GameOptions(folder, 1), Writer, signalBus, loop);
    }

    public FileWriter Writer { get; }
    public DataFiles Files { get; }
    public List<SignalOpenErrorWindow> Told { get; } = [];

    public void Step() => loop.Step();

    public void Dispose()
    {
        // Closed before the writer, which the files were given to write with.
        Files.Dispose();
        Writer.Dispose();
    }
}
