/*
 * Puts creatures on small maps and checks what they do to units and ground. A test starts the game
 * with RunGame, places units through Put or SpawnUnit, and then polls with WaitFor or
 * HasGameEntityType until the expected state appears. Brains are stopped once the units exist, so
 * that a victim neither flees nor fights while the creature acts. The tests of zombies also save
 * and load in the middle, to see that the counts hold and that spawning goes on.
 */
namespace Tilewake.Scenarios;

/// <summary>What special creatures do to other units and to the ground.</summary>
public abstract class AUnitTest : AGameTest
{
    protected void Put(EToolType creature, int count = 1)
    {
        Take(creature);
        UseTool(MapCenter, count);
    }
}

public sealed class AcidSlimeTest : AUnitTest
{
    [Fact]
    public void AcidSlimeInteractions_Test()
    {
        RunGame(8, ETileType.Plain);
        Put(EToolType.Pig);
        Wait(2);
        var pig = Only(EObjectType.Pig);
        SetBrainStopped(EObjectType.Pig);
        Put(EToolType.AcidSlime);
        KeepSlimesInAcid();
        WaitFor("Pig was killed condition", () => pig.isDead, 10);
        WaitFor("Plain was melted condition", () => HasTile(ETileType.GroundPlain), 10);
        // The ground has melted by now, so water put under the slime shows the next reaction, from
        // water to acid.
        Take(EToolType.ShallowWater);
        UseTool(MapCenter);
        WaitFor("Acid was created condition", () => HasTile(ETileType.Acid), 10);
        Take(EToolType.Rain);
        UseTool(MapCenter);
        // The pattern needs exactly one slime of level 2 that is already dead, so it matches only
        // while the dead entity is still in the world.
        WaitFor("Slime was killed condition", () => Slimes(2) is [{ isDead: true }], 10);
        WaitFor("Slime was splitted condition", () => Slimes(1).Length == 2, 10);
    }

    /// <summary>
    /// Dead slimes are included as long as their entities remain, which the check of isDead relies
    /// on.
    /// </summary>
    GameEntity[] Slimes(int level) =>
        [.. World.GetEntities().Where(e => e.isUnit && e.objectType.Value == EObjectType.AcidSlime && e.level.Index == level)];

    [Fact]
    public void A_killed_slime_splits_into_two_smaller_ones()
    {
        RunGame(8, ETileType.GroundPlain);
        Put(EToolType.AcidSlime);
        // Each death gives two slimes one level lower: 1 of level 2, 2 of level 1, 4 of level 0,
        // then none. Both counts must be equal, so no slime of another level may be left over.
        foreach (var (level, count) in new[] { (2, 1), (1, 2), (0, 4) })
        {
            Assert.Equal((count, count), (All(EObjectType.AcidSlime).Length, All(EObjectType.AcidSlime, level).Length));
            foreach (var slime in All(EObjectType.AcidSlime)) slime.ReplaceHealth(0);
            SkipFrames(3);
        }
        Assert.Empty(All(EObjectType.AcidSlime));
    }

    [Fact]
    public void AcidSlimeSpawn_Test()
    {
        RunGame(8, ETileType.Plain);
        Put(EToolType.ShallowWater);
        Put(EToolType.AcidRain);
        HasGameEntityType(EObjectType.AcidSlime, count => count > 0, 2500, level: 2);
    }
}

public sealed class AncientCockroachTest : AUnitTest
{
    [Fact]
    public void AncientCockroach_Test()
    {
        RunGame(4, ETileType.Plain);
        Put(EToolType.Pig, 2);
        Wait(2);
        SetBrainStopped(EObjectType.Pig);
        Put(EToolType.AncientCockroach);
        HasGameEntityType(EObjectType.AncientCockroach, 1, 100, level: 1);
        HasGameEntityType(EObjectType.AncientCockroach, 1, 100, level: 2);
    }
}

public sealed class ArcherAttackTest : AUnitTest
{
    [Fact]
    public void ArcherAttack_Test()
    {
        RunGame(16, ETileType.Plain);
        Take(EToolType.Zombie);
        UseTool(new(5, 7));
        SetBrainStopped(EObjectType.Zombie);
        // The archer stands five tiles from the zombie in the same row, and the stopped zombie
        // can't come closer.
        SpawnUnit(EObjectType.HumanArcher, new(10, 7));
        WaitFor("Archer kill zombie", () => World.GetEntities().All(e => !e.isUnit || e.objectType.Value != EObjectType.Zombie), 11);
    }
}

public sealed class SpawnZombieTest : AUnitTest
{
    [Fact]
    public void SpawnZombie_Test()
    {
        RunGame(4, ETileType.Plain);
        Put(EToolType.Human);
        Put(EToolType.Zombie, 2);
        HasGameEntityType(EObjectType.Zombie, 2, 1);
        HasGameEntityType(EObjectType.Human, 1, 1);
        SetBrainStopped(EObjectType.Human);
        HasGameEntityType(EObjectType.Human, 0, 10);
        // The bitten human becomes the third zombie, so the sum stays at three units.
        HasGameEntityType(EObjectType.Zombie, 3, 10);
        SaveWorld();
        LoadWorld();
        HasGameEntityType(EObjectType.Zombie, 3, 10);
    }
}

public sealed class ZombieHouseTest : AUnitTest
{
    [Fact]
    public void ZombieHouse_Test()
    {
        RunGame();
        Take(EToolType.Sand);
        // The circle of sand gives ClickOnClosestTile a sand tile near the centre for the house.
        SelectBrush("circle", 3);
        UseTool(MapCenter);
        Take(EToolType.ZombieHouse);
        ClickOnClosestTile(MapCenter, ETileType.Sand);
        HasGameEntityType(EObjectType.Zombie, 2, 10);
        SaveWorld();
        LoadWorld();
        HasGameEntityType(EObjectType.ZombieHouse, 1, 10);
        HasGameEntityType(EObjectType.Zombie, count => count > 2, 30);
    }
}
