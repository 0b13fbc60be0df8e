namespace Tilewake.Scenarios;

/// <summary>Tools that change those who live already.</summary>
public sealed class EffectToolsTest : AGameTest
{
    void Use(EToolType tool, GameEntity unit)
    {
        Take(tool);
        UseTool(unit.mapPosition.Value);
    }

    GameEntity Pig()
    {
        RunGame(8, ETileType.GroundPlain);
        Take(EToolType.Pig);
        UseTool(MapCenter);
        return Only(EObjectType.Pig);
    }

    [Fact]
    public void The_plague_hurts_and_healing_helps()
    {
        var pig = Pig();
        Use(EToolType.Plague, pig);
        WaitFor("It is hurt", () => pig.health.Value < pig.maxHealth.Value, 10);
        Use(EToolType.Healing, pig);
        Wait(5);
        Assert.Equal((pig.maxHealth.Value, false), (pig.health.Value, HasEffect(pig, EEffectType.Plague)));
    }

    [Fact]
    public void Of_three_who_are_mad_one_is_left()
    {
        Pig();
        UseTool(MapCenter, 2);
        Use(EToolType.Madness, All(EObjectType.Pig)[0]);
        Assert.All(All(EObjectType.Pig), pig => Assert.True(HasEffect(pig, EEffectType.Madness)));
        WaitFor("One is left", () => All(EObjectType.Pig).Length == 1, 120);
    }

    [Fact]
    public void The_virus_makes_a_zombie_out_of_a_human()
    {
        RunGame(16, ETileType.Plain);
        Take(EToolType.Human);
        UseTool(MapCenter);
        Use(EToolType.ZombieVirus, Only(EObjectType.Human));
        WaitFor("A zombie", () => All(EObjectType.Zombie).Length == 1 && All(EObjectType.Human).Length == 0, 1);
    }

    /// <summary>Each tool ends the effect of its opposite, and what it does is still there at the next start.</summary>
    [Theory]
    [InlineData(EToolType.Accelerating, EToolType.Decelerating, 1)]
    [InlineData(EToolType.Decelerating, EToolType.Accelerating, -1)]
    [InlineData(EToolType.Blessing, EToolType.Cursing, 1)]
    [InlineData(EToolType.Cursing, EToolType.Blessing, -1)]
    public void EffectTool_Test(EToolType tool, EToolType opposite, int change)
    {
        static EEffectType effect(EToolType tool) => Enum.Parse<EEffectType>(tool.ToString());
        static float strength(GameEntity pig) => pig.speed.Value * pig.damage.Value * pig.maxHealth.Value;
        var pig = Pig();
        float before = strength(pig);
        Use(opposite, pig);
        SkipFrames(2);
        Assert.Equal(-change, Math.Sign(strength(pig) - before));
        Use(tool, pig);
        SkipFrames(2);
        float after = strength(pig);
        Assert.Equal((change, true, false), (Math.Sign(after - before), HasEffect(pig, effect(tool)), HasEffect(pig, effect(opposite))));
        RunGame();
        SkipFrames(2);
        pig = Only(EObjectType.Pig);
        Assert.Equal((after, true), (strength(pig), HasEffect(pig, effect(tool))));
    }
}
