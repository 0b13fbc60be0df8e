/*
 * Gives derived benchmark cases a running game whose world they can step. SetUp swaps in the map
 * settings and perhaps the generator, builds the Game and steps it until it is ready; CleanUp
 * takes all of this down again. The swaps are made through static calls and not on the Game, so
 * they come before its construction and are cleared at the end, or the next case would start with
 * them.
 */
using Loom.Frames;
using Tilewake;
using Tilewake.Entities;
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.World;

namespace Benchmarks;

/// <summary>
/// Runs the real game on a square map, without a window unless a case opens one. The default ground is sea, where nothing grows.
/// </summary>
/// <param name="ground">The only kind of ground, or null for generated islands.</param>
public abstract class GameCase(string name, double limit, int size, ETileType? ground = ETileType.DeepOcean) : Case(name, limit)
{
    sealed record MapSettings(MapSetting MapSetting) : IMapSettings;

    sealed class Ground(ETileType type) : IMapGeneratorProvider
    {
        public int Width { get; private set; }
        public int Height { get; private set; }
        public ETileType[] Map { get; private set; } = [];
        public void ConfigureMap(ISeedProvider seedProvider, int width, int height) => (Width, Height) = (width, height);
        public uint NextSeed() => 1;
        public void Clear() { }

        public ETileType[] GenerateMap()
        {
            // ConfigureMap has to come first: 4 by 3 gives 12 tiles, but without it both sides are
            // 0 and the map is empty.
            Map = new ETileType[Width * Height];
            Array.Fill(Map, type);
            return Map;
        }
    }

    string folder = "";

    protected IHost Host { get; private set; } = null!;
    protected Game Game { get; private set; } = null!;

    protected virtual IHost Open() => new HeadlessHost();

    public override void SetUp()
    {
        Host = Open();
        ResourceSubstitute.ReplaceSubstitute<IMapSettings>(new MapSettings(new(size, size)));
        if (ground is { } type) ResourceSubstitute.ReplaceSubstitute<IMapGeneratorProvider>(new Ground(type));
        folder = Directory.CreateTempSubdirectory("tilewake-bench").FullName;
        // Skips the tutorial
        File.WriteAllText(Path.Combine(folder, "tutorial"), "{}");
        Game = new Game(Host, new GameOptions(folder, 1));
        Game.Start();
        if (!Game.StepUntil(() => Game.IsReady)) throw new InvalidOperationException("The game does not start");
        // These steps belong to SetUp, so their time is not part of the measured runs.
        for (int i = 0; i < 60; i++) Game.Step();
    }

    public override void CleanUp()
    {
        // The game goes first, because it was built on the host and the folder.
        Game.Dispose();
        (Host as IDisposable)?.Dispose();
        Directory.Delete(folder, recursive: true);
        ResourceSubstitute.Clear();
    }
}
