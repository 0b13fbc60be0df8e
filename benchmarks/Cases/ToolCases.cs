using Tilewake.Entities;
using Tilewake.Living;
using Tilewake.Tools;

namespace Benchmarks.Cases;

/// <summary>
/// Uses a tool with the largest brush on a default map. The following frames, in which its effects go on, are measured too.
/// </summary>
abstract class ToolCase(string name, EToolType tool, ETileType ground) : GameCase(name, 5, 256, ground)
{
    protected IUseToolStrategy Tool { get; private set; } = null!;

    public override int Runs => 300;
    public override (double, double) LongRuns => (6, 2);
    public override long ByteLimit => long.MaxValue;

    public override void SetUp()
    {
        base.SetUp();
        Game.Resolve<InputContext>().ReplaceBrush(ConstantValues.BrushName.RECT, 3);
        Tool = Game.Resolve<ToolStrategies>()[tool];
    }
}

/// <summary>A stroke so fast that the tool is used 15 times in each frame, the most that is possible with this brush.</summary>
sealed class PlagueStroke() : ToolCase("tools: a stroke with the plague among 3,000 units", EToolType.Plague, ETileType.Plain)
{
    int frame;

    public override void SetUp()
    {
        base.SetUp();
        for (int i = 0; i < 3000; i++) Game.Resolve<IUnitService>().Spawn(EObjectType.Sheep, new(4 + i * 37 % 248, 4 + i * 91 % 248), 0);
        for (int i = 0; i < 60; i++) Game.Step();
    }

    public override void Run()
    {
        for (int i = 0; i < 15; i++) Tool.Use(new(20 + (frame * 15 + i) % 216, 20 + frame * 15 / 216 * 32 % 216));
        frame++;
        Game.Step();
    }
}

/// <summary>A map full of trees, of which 1,024 are felled every second.</summary>
sealed class Felling() : ToolCase("tools: a wood is felled", EToolType.Axe, ETileType.Forest)
{
    int frame;

    public override void SetUp()
    {
        base.SetUp();
        for (int i = 0; i < 256 * 256; i++) Game.Resolve<IPlantService>().PlacePlant(EObjectType.Tree, new(i % 256, i / 256), out _);
        for (int i = 0; i < 60; i++) Game.Step();
    }

    public override void Run()
    {
        if (frame++ % 30 == 0) Tool.Use(new(16 + frame / 30 * 32 % 256, 16 + frame / 240 * 32 % 256));
        Game.Step();
    }
}
