namespace Tilewake;

/// <summary>The options with which the game is started.</summary>
/// <param name="DataFolder">The folder for saves, settings and the log.</param>
/// <param name="Seed">The seed of all random numbers; the same seed and the same inputs give the same game.</param>
public sealed record GameOptions(string DataFolder, uint Seed)
{
    public string AssetsFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "assets");
    public string Version { get; init; } = typeof(GameOptions).Assembly.GetName().Version!.ToString(3);
    public EBuildType BuildType { get; init; } = EBuildType.Release;

    /// <summary>Where the desktop keeps the data of programs for this user. It may not exist yet.</summary>
    public static string DefaultDataFolder => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Tilewake");
}
