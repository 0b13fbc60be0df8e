using Tilewake;
using Tilewake.Entities;
using Tilewake.Foundation;
using Tilewake.Persistence;
using Tilewake.World;

namespace Benchmarks.Cases;

abstract class Inhabited(string what, int size, double limit) : GameCase($"{what}: 1,000 units, 4,000 plants, {size} x {size}", limit, size)
{
    protected ByteWriter Bytes { get; } = new();
    protected IAccess<GameState> Access { get; private set; } = null!;

    public override void SetUp()
    {
        base.SetUp();
        var context = Game.Resolve<GameContext>();
        var map = Game.Resolve<IMap>();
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
        Access = Game.Resolve<IAccess<GameState>>();
    }
}

/// <summary>The part of a save that delays the frame: copying the world. Everything else happens on another thread.</summary>
abstract class Save(int size, double limit) : Inhabited("save", size, limit)
{
    // A second core writes the units, and starting it allocates some bytes
    public override long ByteLimit => 1000;

    public override void Run()
    {
        Bytes.SeekZero();
        Access.WriteState(Bytes);
    }
}

sealed class SmallSave() : Save(256, 1);
sealed class LargeSave() : Save(1024, 3);

/// <summary>How long it takes to read and check the file of a world.</summary>
abstract class Load(int size, double limit) : Inhabited("load", size, limit)
{
    byte[] file = [];

    public override long ByteLimit => long.MaxValue;
    public override int Runs => 10;

    public override void SetUp()
    {
        base.SetUp();
        Access.WriteState(Bytes);
        file = Bytes.ToArray();
    }

    public override void Run() => GameStateByteConverter.FromBytes(file);
}

sealed class SmallLoad() : Load(256, 25);
sealed class LargeLoad() : Load(1024, 150);
