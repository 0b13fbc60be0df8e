namespace Artwork.Drawing;

/// <summary>The places of the grids, the tables and the finished assets.</summary>
public static class Files
{
    static readonly string root = FindRoot();

    /// <summary>The folder to write to; by default the assets of the game.</summary>
    public static string Output { get; set; } = Path.Combine(root, "assets");

    public static string Assets(params string[] path) => Path.Combine([Output, .. path]);
    public static string Table(string name) => File.ReadAllText(Path.Combine(root, "assets", "tables", name + ".json"));
    public static string[] Lines(string grid) => File.ReadAllLines(Path.Combine(root, "tools", "Artwork", "Grids", grid));

    static string FindRoot()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (folder is not null && !File.Exists(Path.Combine(folder.FullName, "Tilewake.slnx"))) folder = folder.Parent;
        return folder?.FullName ?? throw new DirectoryNotFoundException("The artwork is drawn inside the repository.");
    }
}
