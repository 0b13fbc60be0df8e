/*
 * Runs the Artwork program twice at the same time, each run into its own empty folder, and
 * compares the files byte for byte. Two shader files from the first run are then compared with
 * those in the assets beside the tests, so a changed source without regenerated assets fails too.
 */
using System.Diagnostics;

namespace Tilewake.Tests.Presentation;

public sealed class ArtworkTests
{
    [Fact]
    public void Two_runs_draw_the_same_files()
    {
        string[] folders = [Directory.CreateTempSubdirectory("artwork").FullName, Directory.CreateTempSubdirectory("artwork").FullName];
        var runs = folders.Select(folder => Process.Start(OtherProgram.Call("Artwork", "--to", folder))!).ToArray();
        foreach (var run in runs)
        {
            // Reading comes before waiting: a program whose output pipe is full would block, and
            // WaitForExit would never return.
            run.StandardOutput.ReadToEnd();
            run.WaitForExit();
            Assert.Equal(0, run.ExitCode);
        }
        string[] files = [.. Directory.GetFiles(folders[0], "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(folders[0], file)).Order()];
        // Without a file known to be there, an empty list would let the loop below pass.
        Assert.Contains(Path.Combine("sprites", "world.png"), files);
        foreach (string file in files)
            Assert.Equal(File.ReadAllBytes(Path.Combine(folders[0], file)), File.ReadAllBytes(Path.Combine(folders[1], file)));
        // The game reads what a kind of ground is from these
        foreach (string file in (ReadOnlySpan<string>)["ground.json", "palette.glsl"])
            Assert.True(File.ReadAllText(Path.Combine(folders[0], "shaders", file))
                == File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "assets", "shaders", file)),
                $"assets/shaders/{file} is older than its source: dotnet run --project tools/Artwork -- ground");
        foreach (string folder in folders) Directory.Delete(folder, recursive: true);
    }
}
