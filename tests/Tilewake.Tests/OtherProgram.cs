using System.Diagnostics;

namespace Tilewake.Tests;

/// <summary>Starts the programs of this repository that tests use. They lie in the tests' folder.</summary>
public static class OtherProgram
{
    public static ProcessStartInfo Call(string name, params string[] arguments)
    {
        string program = Path.Combine(AppContext.BaseDirectory, name), own = Environment.ProcessPath!;
        // Published tests and programs contain .NET, so they must start without a "dotnet" command
        ProcessStartInfo call = Path.GetFileNameWithoutExtension(own) == "dotnet"
            ? new(own, [program + ".dll", .. arguments])
            : new(program + (OperatingSystem.IsWindows() ? ".exe" : ""), arguments);
        call.RedirectStandardOutput = true;
        return call;
    }
}
