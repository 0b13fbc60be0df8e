using System.Diagnostics;

namespace Tilewake.Tests;

/// <summary>The programs of this repository that tests start. They lie beside the tests.</summary>
public static class OtherProgram
{
    public static ProcessStartInfo Call(string name, params string[] arguments)
    {
        string program = Path.Combine(AppContext.BaseDirectory, name), own = Environment.ProcessPath!;
        // Published tests bring .NET along, and so do the programs beside them: there need be no "dotnet" on that machine
        ProcessStartInfo call = Path.GetFileNameWithoutExtension(own) == "dotnet"
            ? new(own, [program + ".dll", .. arguments])
            : new(program + Path.GetExtension(own), arguments);
        call.RedirectStandardOutput = true;
        return call;
    }
}
