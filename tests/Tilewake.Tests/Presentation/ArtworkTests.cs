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
            run.StandardOutput.ReadToEnd();
            run.WaitForExit();
            Assert.Equal(0, run.ExitCode);
        }
        string[] files = [.. Directory.GetFiles(folders[0], "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(folders[0], file)).Order()];
        Assert.Contains(Path.Combine("sprites", "world.png"), files);
        foreach (string file in files)
            Assert.Equal(File.ReadAllBytes(Path.Combine(folders[0], file)), File.ReadAllBytes(Path.Combine(folders[1], file)));
        foreach (string folder in folders) Directory.Delete(folder, recursive: true);
    }
}
