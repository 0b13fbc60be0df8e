using System.Runtime.InteropServices;
using Loom.Raylib;
using Serilog;
using Tilewake;
using Tilewake.Persistence;
using Tilewake.Wiring;

string data = args.SkipWhile(a => a != "--data").Skip(1).FirstOrDefault() ?? GameOptions.DefaultDataFolder;
bool isDebug = args.Contains("--debug");
GameLog.Open(data, isDebug);
var options = new GameOptions(data, (uint)Environment.TickCount)
{
    BuildType = isDebug ? EBuildType.Debug : EBuildType.Release,
};
try
{
    var rehearsal = Task.Run(Rehearsal.Run);
    using var host = new RaylibHost("Tilewake", 1280, 720, Path.Combine(options.AssetsFolder, "sprites", "icon.png"), failed: e =>
    {
        FaultNotice.TellNoWindow(e);
        GameLog.Close();
        Environment.Exit(1);
    });
    // On Ctrl+C or logging out, quit as if the window had been closed, so that everything is saved
    void quit(PosixSignalContext context)
    {
        context.Cancel = true;
        host.Quit();
    }
    PosixSignalRegistration[] signals = [.. new[] { PosixSignal.SIGTERM, PosixSignal.SIGINT, PosixSignal.SIGHUP }
        .Select(signal => PosixSignalRegistration.Create(signal, quit))];
    string fault = "message.loading.failed";
    try
    {
        // The game waits for the rehearsal, which lets the JIT compile much of its code. If that has failed, the game will fail in the same
        // way and report it
        Task.WaitAny(rehearsal);
        using var game = new Game(host, options);
        game.Start();
        fault = "message.game.failed";
        host.SessionEnded = () =>
        {
            game.Dispose();
            GameLog.Close();
            Environment.Exit(0);
        };
        try { host.Run(game.Loop); }
        finally { host.SessionEnded = null; }
        fault = "";
        return 0;
    }
    catch (DataFolderInUseException e)
    {
        Log.Warning("{Message}", e.Message);
        FaultNotice.Show(host, options, "message.already.running");
        return 0;
    }
    catch (DataFolderClosedException e)
    {
        Log.Warning("{Message}", e.Message);
        FaultNotice.Show(host, options, "message.folder.closed", data);
        return 1;
    }
    catch (Exception e)
    {
        Log.Fatal(e, "[Program] The game ended");
        // If the player has already closed the window, don't open another one for the notice
        if (fault != "") FaultNotice.Show(host, options, fault);
        return 1;
    }
    finally { foreach (var signal in signals) signal.Dispose(); }
}
catch (Exception e)
{
    FaultNotice.TellNoWindow(e);
    return 1;
}
finally { GameLog.Close(); }
