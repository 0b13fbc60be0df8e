using System.Numerics;
using Loom.Input;
using Tilewake;
using Tilewake.Entities;
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.Tools;
using Tilewake.World;

namespace Benchmarks.Cases;

sealed class QuietFrame() : GameCase("frame: nothing to do on a map of 32 x 32", 0.1, 32)
{
    Bootstrap bootstrap = null!;

    public override void SetUp()
    {
        base.SetUp();
        bootstrap = Game.Resolve<Bootstrap>();
    }

    public override void Run()
    {
        bootstrap.Tick();
        bootstrap.LateTick();
        bootstrap.EndOfFrame();
    }
}

sealed class DisplayFrame() : GameCase("frame: display open, nothing changes", 0.5, 32)
{
    /// <summary>A frame without changes allocates nothing, but the auto save does from time to time.</summary>
    public override long ByteLimit => 100;

    public override void Run() => Game.Step();
}

sealed class PaintingFrame() : GameCase("frame: painting with the largest brush, 512 x 512", 4, 512)
{
    int frame;

    public override int Runs => 300;
    public override long ByteLimit => 4096;

    public override void SetUp()
    {
        base.SetUp();
        Game.Resolve<IToolService>().SelectToolCategory(EToolCategory.Landscape);
        Game.Resolve<InputContext>().ReplaceBrush(ConstantValues.BrushName.RECT, 3);
        Game.Resolve<IBrushService>().IsDrawModeActive = true;
    }

    /// <summary>Paints back and forth over the middle, with another kind of ground in each direction.</summary>
    public override void Run()
    {
        Game.Resolve<IToolService>().SetTool(frame / 100 % 2 == 0 ? EToolType.Rock : EToolType.GroundPlain);
        var place = new Vector2(240 + frame % 100 * 8, 400);
        Host.Input.Pointers.Add(new(0, place, frame++ == 0 ? PointerPhase.Began : PointerPhase.Moved));
        Game.Step();
    }
}

/// <param name="gap">One column in this many is water, the others are dry basins; 1 makes everything sea.</param>
abstract class WaterFrame(string name, double limit, int size, int gap) : GameCase(name, limit, size)
{
    IMap map = null!;
    Bootstrap bootstrap = null!;
    int frame, sum;

    public override int Runs => 300;
    public override double WorstLimit => 16;

    public override void SetUp()
    {
        base.SetUp();
        map = Game.Resolve<IMap>();
        bootstrap = Game.Resolve<Bootstrap>();
    }

    /// <summary>
    /// Sea tiles fall asleep at once, so they are woken before each run. Basins are full after some seconds and are emptied again then.
    /// </summary>
    public override void Prepare()
    {
        if (frame++ % (gap == 1 ? 1 : 150) != 0) return;
        int width = map.RectPoints.width;
        for (int i = 0; i < map.RectPoints.Points; i++)
        {
            var tile = map.RectPoints[i];
            map.TileTypes.ReplaceSilent(tile, i % width % gap == 0 ? ETileType.ShallowWater : ETileType.GroundShallowWater);
            map.NotSleeps.Set(tile);
        }
    }

    public override void Run()
    {
        Game.Loop.Clock.Advance();
        bootstrap.Tick();
        bootstrap.LateTick();
    }

    public override Action Baseline => () =>
    {
        foreach (var type in map.TileTypes.ValueArray) sum += (int)type;
    };
}

sealed class SeaFrame() : WaterFrame("frame: a whole sea awake, 256 x 256", 1, 256, 1);
sealed class LargeSeaFrame() : WaterFrame("frame: a whole sea awake, 1024 x 1024", 8, 1024, 1);
sealed class FloodFrame() : WaterFrame("frame: water runs into dry basins, 256 x 256", 1, 256, 8);
sealed class LargeFloodFrame() : WaterFrame("frame: water runs into dry basins, 1024 x 1024", 8, 1024, 8);
