using Tilewake.Entities;
using Tilewake.Foundation;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Persistence;
using Tilewake.World;

namespace Benchmarks.Cases;

/// <summary>What a save takes of the frame: the world is copied, the rest happens beside the game.</summary>
abstract class Save(int size, double limit) : GameCase($"save: 1,000 units, 4,000 plants, {size} x {size}", limit, size)
{
    readonly ByteWriter bytes = new();
    IGameStateAccess access = null!;

    public override void SetUp()
    {
        base.SetUp();
        var (context, map) = (Game.Resolve<GameContext>(), Game.Resolve<IMap>());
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
        access = Game.Resolve<IGameStateAccess>();
    }

    public override void Run()
    {
        bytes.SeekZero();
        access.WriteState(bytes);
    }
}

sealed class SmallSave() : Save(256, 5);
sealed class LargeSave() : Save(1024, 20);
