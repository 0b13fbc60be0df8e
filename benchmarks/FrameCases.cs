/*
 * Runs the real game on a headless host and measures whole frames, single phases of a frame and
 * the copying of the world for a save. Run asks the report for each name and gives every wanted
 * case a game of its own through Play, so no case inherits the state of another. Play replaces the
 * map settings and the generator, starts the game, lets it settle and passes it to the method that
 * measures. Afterwards it removes the folder and the substitutes.
 */
using System.Numerics;
using Loom.Frames;
using Loom.Input;
using Tilewake;
using Tilewake.Entities;
using Tilewake.Foundation;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Persistence;
using Tilewake.Tools;
using Tilewake.Ui.Framework;
using Tilewake.World;

namespace Benchmarks;

/// <summary>Whole frames of the real game without a window.</summary>
static class FrameCases
{
    sealed record MapSettings(MapSetting MapSetting) : IMapSettings;

    /// <summary>A sea in which nothing grows.</summary>
    sealed class Sea : IMapGeneratorProvider
    {
        public int Width { get; private set; }
        public int Height { get; private set; }
        public ETileType[] Map { get; private set; } = [];
        public void ConfigureMap(ISeedProvider seedProvider, int width, int height) => (Width, Height) = (width, height);
        public uint NextSeed() => 1;
        public void Clear() { }

        /// <summary>
        /// Takes its size from ConfigureMap, which has to be called first; before that, width and
        /// height are zero and the map is empty.
        /// </summary>
        public ETileType[] GenerateMap()
        {
            Map = new ETileType[Width * Height];
            Array.Fill(Map, ETileType.DeepOcean);
            return Map;
        }
    }

    public static void Run(Report report)
    {
        const string quiet = "frame: nothing to do on a map of 32 x 32", hud = "frame: display open, nothing changes", paint = "frame: painting with the largest brush, 512 x 512";
        if (report.Wants(quiet)) Play(32, (game, _) => Systems(report, quiet, game));
        if (report.Wants(hud)) Play(32, (game, _) => report.Measure(hud, 0.5, game.Step));
        if (report.Wants(paint)) Play(512, (game, host) => Paint(report, paint, game, host));
        // Each size has its own limit, and both kinds of water are measured in it: 1 ms for 65,536
        // tiles and 8 ms for the sixteenfold 1,048,576.
        foreach (var (size, limit) in new[] { (256, 1.0), (1024, 8.0) })
            foreach (bool isSea in new[] { true, false })
            {
                string name = $"frame: {(isSea ? "a whole sea awake" : "water runs into dry basins")}, {size} x {size}";
                if (report.Wants(name)) Play(size, (game, _) => Water(report, name, limit, game, isSea));
            }
        foreach (var (size, limit) in new[] { (256, 5.0), (1024, 20.0) })
        {
            string name = $"save: 1,000 units, 4,000 plants, {size} x {size}";
            if (report.Wants(name)) Play(size, (game, _) => Save(report, name, limit, game));
        }
    }

    /// <summary>What a save takes of the frame: the world is copied, the rest happens beside the game.</summary>
    static void Save(Report report, string name, double limit, Game game)
    {
        var (context, map) = (game.Resolve<GameContext>(), game.Resolve<IMap>());
        // Fills the map row by row with one thing on each tile: at a width of 256 the last one,
        // 4,999, stands at 135, 19. The first 1,000 are units with a name, health and hunger, the
        // others plants.
        for (int i = 0; i < 5000; i++)
        {
            var thing = context.CreateEntity();
            thing.AddUid(UidGenerator.Next());
            thing.AddObjectType(i < 1000 ? EObjectType.Human : EObjectType.Tree);
            thing.AddPosition(new(i % map.RectPoints.width, i / map.RectPoints.width));
            thing.AddSpriteIndex(1);
            if (i < 1000)
            {
                thing.AddName("Ada");
                thing.AddHealth(80);
                thing.AddHunger(20);
                thing.isUnit = true;
            }
            else thing.isPlant = true;
        }
        var access = game.Resolve<IGameStateAccess>();
        var bytes = new ByteWriter();
        report.Measure(name, limit, () =>
        {
            // The writer is used again in every run and has to go back to its start, or each save
            // would be appended to the one before.
            bytes.SeekZero();
            access.WriteState(bytes);
        });
    }

    static void Play(int size, Action<Game, HeadlessHost> measure)
    {
        // The substitutes have to be in place before the game is created, so that it starts with
        // the wanted size and the sea.
        ResourceSubstitute.ReplaceSubstitute<IMapSettings>(new MapSettings(new(size, size)));
        ResourceSubstitute.ReplaceSubstitute<IMapGeneratorProvider>(new Sea());
        string folder = Directory.CreateTempSubdirectory("tilewake-bench").FullName;
        var host = new HeadlessHost();
        // The inner block disposes of the game before its folder is deleted, so that it no longer
        // uses files there.
        using (var game = new Game(host, new GameOptions(folder, 1)))
        {
            game.Start();
            if (!game.StepUntil(() => game.IsReady)) throw new InvalidOperationException("The game does not start");
            // Lets the work of starting pass, so that it does not count in the first runs.
            for (int i = 0; i < 60; i++) game.Step();
            measure(game, host);
        }
        Directory.Delete(folder, recursive: true);
        // Substitutes are static and would otherwise still apply to the next game.
        ResourceSubstitute.Clear();
    }

    static void Systems(Report report, string name, Game game)
    {
        var bootstrap = game.Resolve<Bootstrap>();
        // Calls the three phases directly in place of a full step, so that only the game's own
        // systems are measured.
        report.Measure(name, 0.1, () =>
        {
            bootstrap.Tick();
            bootstrap.LateTick();
            bootstrap.EndOfFrame();
        });
    }

    static void Water(Report report, string name, double limit, Game game, bool isSea)
    {
        var (map, bootstrap) = (game.Resolve<IMap>(), game.Resolve<Bootstrap>());
        int width = map.RectPoints.width, frame = 0;
        // Resets every tile and marks it as awake. It runs once before measuring and then again in
        // each 150th frame, through the report's pause.
        void fill()
        {
            for (int i = 0; i < map.RectPoints.Points; i++)
            {
                var tile = map.RectPoints[i];
                // Every eighth column is water, which all the others wait for
                map.TileTypes.ReplaceSilent(tile, isSea || i % width % 8 == 0 ? ETileType.ShallowWater : ETileType.GroundShallowWater);
                map.NotSleeps.Set(tile);
            }
        }
        fill();
        var types = map.TileTypes.ValueArray;
        int sum = 0;
        report.Measure(name, limit, () =>
        {
            // All sleep or are full after some seconds: then it begins anew, which is not part of the frame
            if (++frame % 150 == 0) report.Pause(fill);
            // The phases are called without Step here, so the clock has to be moved on by hand or
            // no time would pass for the water.
            game.Loop.Clock.Advance();
            bootstrap.Tick();
            bootstrap.LateTick();
        }, () =>
        {
            // Reads each tile once, the least that a pass over the whole map can cost.
            foreach (var type in types) sum += (int)type;
        }, runs: 300, worst: 33);
        // Uses the sum after measuring, so that the baseline's additions have a reader.
        GC.KeepAlive(sum);
    }

    static void Paint(Report report, string name, Game game, HeadlessHost host)
    {
        game.Resolve<IToolService>().SelectToolCategory(EToolCategory.Landscape);
        // Category, brush and draw mode have to be set before the first pointer arrives, because
        // the stroke depends on them.
        game.Resolve<InputContext>().ReplaceBrush(ConstantValues.BrushName.RECT, 3);
        game.Resolve<IBrushService>().IsDrawModeActive = true;
        int frame = 0;
        report.Measure(name, 4, () =>
        {
            // Back and forth over the middle, with another kind of land each way
            game.Resolve<IToolService>().SetTool(frame / 100 % 2 == 0 ? EToolType.Rock : EToolType.GroundPlain);
            // Moves 8 to the right in each frame, from 240 to 1,032, and starts at 240 again after
            // 100 frames. The tool changes at the same moment: frames 0 to 99 paint rock, 100 to
            // 199 plain ground, 200 to 299 rock again. Each pass thus finds other ground than its
            // own and has something to change.
            var place = new Vector2(240 + frame % 100 * 8, 400);
            // Only the first frame begins a touch; all later ones move the same pointer, so the
            // whole case is one long stroke. The counter rises here, after the tool and the place
            // have been taken from it.
            host.Input.Pointers.Add(new(0, place, default, frame++ == 0 ? PointerPhase.Began : PointerPhase.Moved));
            game.Step();
        }, mayAllocate: true, runs: 300);
    }
}
