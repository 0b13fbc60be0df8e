namespace Tilewake.Scenarios;

/// <summary>Who defends what is his, and who takes what is others'.</summary>
public sealed class FightingTest : AGameTest
{
    static readonly Vector2Short center = new(8, 8);

    protected override void SubstituteResources() => Mock.TechnologyState.Apply();

    /// <summary>A building that is a village by itself.</summary>
    void Stronghold(EObjectType type, int level = 0) => CreateSettlement(PlaceBuilding(type, center, level));

    void WaitForWounds()
    {
        Take(EToolType.Zombie);
        UseTool(new(4, 7));
        SetBrainStopped(EObjectType.Zombie);
        var zombie = Only(EObjectType.Zombie);
        WaitFor("The zombie is hurt", () => zombie.health.Value < zombie.maxHealth.Value, 15);
    }

    [Fact]
    public void Towers_of_each_level_shoot_at_zombies()
    {
        for (int level = 0; level == 0 || Get<IBuildingParametersDatabase>().HasLevel(EObjectType.HumanArcherTower, level); level++)
        {
            RunGame(16, ETileType.Plain);
            Stronghold(EObjectType.HumanArcherTower, level);
            WaitForWounds();
        }
    }

    [Fact]
    public void A_warrior_protects_even_those_whom_he_does_not_know()
    {
        RunGame(16, ETileType.Plain);
        SpawnUnit(EObjectType.HumanHeavyWarrior, center);
        WaitForWounds();
    }

    [Theory]
    [InlineData(4, 4)]
    [InlineData(4, 10)]
    [InlineData(10, 4)]
    [InlineData(10, 10)]
    public void A_warrior_tears_down_the_main_hut_of_others(int x, int y)
    {
        RunGame(16, ETileType.Plain);
        SpawnUnit(EObjectType.HumanHeavyWarrior, new(x, y));
        Stronghold(EObjectType.HumanMainHut);
        WaitFor("The main hut is gone", () => All(EObjectType.HumanMainHut).Length == 0, 600);
    }

    [Fact]
    public void A_settler_who_is_told_to_tears_down_a_barrack()
    {
        Mock.IdleVillages();
        RunGame(16, ETileType.Plain);
        Stronghold(EObjectType.HumanBarrack);
        Take(EToolType.Human);
        UseTool(new(3, 2));
        var settler = Only(EObjectType.Human);
        CreateSettlement(settler);
        Order(settler, EActionType.AttackEnemyBuilding);
        WaitFor("The barrack is gone", () => All(EObjectType.HumanBarrack).Length == 0, 300);
    }
}
