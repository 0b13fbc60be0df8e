/*
 * Runs small battles on maps of size 16 and waits for a loss of health or for a building to
 * vanish. The tower and warrior defence cases put the defender at `center` first and then share
 * `WaitForWounds`, which brings in a zombie as the target. The two attack cases give the target
 * building a settlement of its own, so that the attacker does not belong to it, and wait until no
 * building of that type is left.
 */
namespace Tilewake.Scenarios;

/// <summary>Warriors and towers defend their village, and enemies attack it.</summary>
public abstract class AFightingTest : AGameTest
{
    protected static readonly Vector2Short center = new(8, 8);

    protected override void SubstituteResources() => Mock.TechnologyState.Apply();

    /// <summary>Places a building with a settlement of its own.</summary>
    protected void Stronghold(EObjectType type, int level = 0) => CreateSettlement(PlaceBuilding(type, center, level));

    protected void WaitForWounds()
    {
        Take(EToolType.Zombie);
        UseTool(new(4, 7));
        // Without its brain the zombie takes no decisions, so the fight has to be started by the
        // defender.
        SetBrainStopped(EObjectType.Zombie);
        var zombie = Only(EObjectType.Zombie);
        // Any health below the maximum is enough; the zombie does not have to die.
        WaitFor("Zombie damaged", () => zombie.health.Value < zombie.maxHealth.Value, 15);
    }
}

public sealed class ArcherTowerDefenceSettlementTest : AFightingTest
{
    [Fact]
    public void ArcherTower_Defence_Success()
    {
        // Level 0 passes before the database is asked, so `Get` is first called after the body has
        // started a game. With levels 0 to 2 in the database the body runs three times, each in a
        // new game.
        for (int level = 0; level == 0 || Get<IBuildingParametersDatabase>().HasLevel(EObjectType.HumanArcherTower, level); level++)
        {
            RunGame(16, ETileType.Plain);
            Stronghold(EObjectType.HumanArcherTower, level);
            WaitForWounds();
        }
    }
}

public sealed class WarriorProtectSettlementTest : AFightingTest
{
    /// <summary>The warrior protects units that he has no relation to.</summary>
    [Fact]
    public void Warrior_Protect_Success()
    {
        RunGame(16, ETileType.Plain);
        SpawnUnit(EObjectType.HumanHeavyWarrior, center);
        WaitForWounds();
    }
}

public sealed class WarriorAttackEnemySettlementTest : AFightingTest
{
    [Theory]
    [InlineData(4, 4)]
    [InlineData(4, 10)]
    [InlineData(10, 4)]
    [InlineData(10, 10)]
    public void Warrior_Attack_Success(int x, int y)
    {
        RunGame(16, ETileType.Plain);
        SpawnUnit(EObjectType.HumanHeavyWarrior, new(x, y));
        Stronghold(EObjectType.HumanMainHut);
        HasGameEntityType(EObjectType.HumanMainHut, 0, 600);
    }
}

public sealed class AttackEnemyBuildingTest : AFightingTest
{
    [Fact]
    public void Attack_Enemy_Building_Success()
    {
        Mock.IdleVillages();
        RunGame(16, ETileType.Plain);
        Stronghold(EObjectType.HumanBarrack);
        Take(EToolType.Human);
        UseTool(new(3, 2));
        var settler = Only(EObjectType.Human);
        // A settlement of his own makes the barrack's village a foreign one to him.
        CreateSettlement(settler);
        Order(settler, EActionType.AttackEnemyBuilding);
        HasGameEntityType(EObjectType.HumanBarrack, 0, 300);
    }
}
