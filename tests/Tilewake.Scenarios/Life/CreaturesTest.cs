namespace Tilewake.Scenarios;

/// <summary>What strange creatures do to those they meet, and to the ground they stand on.</summary>
public sealed class CreaturesTest : AGameTest
{
    void Put(EToolType creature, int count = 1)
    {
        Take(creature);
        UseTool(MapCenter, count);
    }

    [Fact]
    public void A_slime_eats_its_way_and_dies_in_a_flood()
    {
        RunGame(8, ETileType.Plain);
        Put(EToolType.Pig);
        Wait(2);
        var pig = Only(EObjectType.Pig);
        SetBrainStopped(EObjectType.Pig);
        Put(EToolType.AcidSlime);
        WaitFor("The pig is killed", () => pig.isDead, 10);
        WaitFor("The grass is eaten", () => HasTile(ETileType.GroundPlain), 10);
        Take(EToolType.ShallowWater);
        UseTool(MapCenter);
        WaitFor("The basin fills with acid", () => HasTile(ETileType.Acid), 10);
        // By itself it goes around water
        var flooded = Get<IMapEntityHolder>().GetEntity(Only(EObjectType.AcidSlime).mapPosition.Value);
        Get<IMapService>().UpdateTileType(flooded, ETileType.ShallowWater);
        WaitFor("The slime is gone", () => All(EObjectType.AcidSlime).Length == 0, 10);
    }

    [Fact]
    public void A_slime_falls_apart_into_two_and_these_into_two_again()
    {
        RunGame(8, ETileType.GroundPlain);
        Put(EToolType.AcidSlime);
        foreach (var (level, count) in new[] { (2, 1), (1, 2), (0, 4) })
        {
            Assert.Equal((count, count), (All(EObjectType.AcidSlime).Length, All(EObjectType.AcidSlime, level).Length));
            foreach (var slime in All(EObjectType.AcidSlime)) slime.ReplaceHealth(0);
            SkipFrames(3);
        }
        Assert.Empty(All(EObjectType.AcidSlime));
    }

    [Fact]
    public void Slimes_come_out_of_acid()
    {
        RunGame(8, ETileType.Plain);
        Take(EToolType.ShallowWater);
        UseTool(MapCenter);
        Take(EToolType.AcidRain);
        UseTool(MapCenter);
        WaitFor("A slime", () => All(EObjectType.AcidSlime, 2).Length > 0, 2500);
    }

    [Fact]
    public void A_cockroach_grows_with_what_it_eats()
    {
        RunGame(4, ETileType.Plain);
        Put(EToolType.Pig, 2);
        Wait(2);
        SetBrainStopped(EObjectType.Pig);
        Put(EToolType.AncientCockroach);
        WaitFor("It grows", () => All(EObjectType.AncientCockroach, 1).Length == 1, 100);
        WaitFor("It grows again", () => All(EObjectType.AncientCockroach, 2).Length == 1, 100);
    }

    [Fact]
    public void An_archer_kills_a_zombie_from_afar()
    {
        RunGame(16, ETileType.Plain);
        Take(EToolType.Zombie);
        UseTool(new(5, 7));
        SetBrainStopped(EObjectType.Zombie);
        SpawnUnit(EObjectType.HumanArcher, new(10, 7));
        WaitFor("The zombie is gone", () => World.GetEntities().All(e => !e.isUnit || e.objectType.Value != EObjectType.Zombie), 11);
    }

    [Fact]
    public void Whom_zombies_kill_is_one_of_them_and_stays_so()
    {
        RunGame(4, ETileType.Plain);
        Put(EToolType.Human);
        Put(EToolType.Zombie, 2);
        Assert.Equal((2, 1), (All(EObjectType.Zombie).Length, All(EObjectType.Human).Length));
        SetBrainStopped(EObjectType.Human);
        WaitFor("Three zombies", () => All(EObjectType.Zombie).Length == 3 && All(EObjectType.Human).Length == 0, 20);
        RunGame();
        Assert.Equal(3, All(EObjectType.Zombie).Length);
    }

    [Fact]
    public void A_crypt_stands_and_lets_zombies_out_after_the_next_start_too()
    {
        RunGame(64, ETileType.ShallowWater);
        Take(EToolType.Sand);
        SelectBrush("circle", 3);
        UseTool(MapCenter);
        Take(EToolType.ZombieHouse);
        UseTool(MapCenter);
        WaitFor("Two zombies", () => All(EObjectType.Zombie).Length == 2, 10);
        RunGame();
        Only(EObjectType.ZombieHouse);
        WaitFor("Still more", () => All(EObjectType.Zombie).Length > 2, 30);
    }
}
