/*
 * Gives effects to units by tool and reads the result from their components and from HasEffect.
 * Pig starts the game and returns the one pig in it, and Use aims a tool at the tile where a unit
 * stands now. The tests then look at health, at who is left, or at the change in strength. Those
 * for opposite effects also save and load, so they fetch the pig again afterwards.
 */
namespace Tilewake.Scenarios;

/// <summary>Tools that give effects to units.</summary>
public abstract class AEffectToolTest : AGameTest
{
    protected void Use(EToolType tool, GameEntity unit)
    {
        Take(tool);
        UseTool(unit.mapPosition.Value);
    }

    /// <summary>
    /// Starts a new game on each call, so it comes first in a test. The Pig tool stays selected
    /// afterwards.
    /// </summary>
    protected GameEntity Pig()
    {
        RunGame(8, ETileType.GroundPlain);
        Take(EToolType.Pig);
        UseTool(MapCenter);
        return Only(EObjectType.Pig);
    }
}

public sealed class HealingToolTest : AEffectToolTest
{
    [Fact]
    public void HealingTool_Test()
    {
        var pig = Pig();
        Use(EToolType.Plague, pig);
        WaitFor("Damage", () => pig.health.Value < pig.maxHealth.Value, 10);
        Use(EToolType.Healing, pig);
        bool isWell() => pig.health.Value == pig.maxHealth.Value && !HasEffect(pig, EEffectType.Plague);
        // Checked at once, because pigs recover by themselves after some time
        Assert.True(isWell());
        AfterFor(new BoolCondition(isWell, "It stays well"), 5);
    }
}

public sealed class MadnessToolTest : AEffectToolTest
{
    /// <summary>Three mad units fight until one is left.</summary>
    [Fact]
    public void MadnessTool_Test()
    {
        Pig();
        // The Pig tool is still in hand after Pig(), so this adds two more and makes three.
        UseTool(MapCenter, 2);
        // One use at the first pig's tile has to reach all three.
        Use(EToolType.Madness, All(EObjectType.Pig)[0]);
        Assert.All(All(EObjectType.Pig), pig => Assert.True(HasEffect(pig, EEffectType.Madness)));
        HasGameEntityType(EObjectType.Pig, 1, 120);
    }
}

public sealed class ZombieVirusToolTest : AEffectToolTest
{
    [Fact]
    public void ZombieVirus_Test()
    {
        RunGame(16, ETileType.Plain);
        Take(EToolType.Human);
        UseTool(MapCenter);
        Use(EToolType.ZombieVirus, Only(EObjectType.Human));
        HasGameEntityType(EObjectType.Zombie, 1, 1);
        Assert.Empty(All(EObjectType.Human));
    }
}

public sealed class OppositeEffectToolsTest : AEffectToolTest
{
    /// <summary>Each tool removes the opposite effect, and its own effect is still there after a restart.</summary>
    [Theory]
    [InlineData(EToolType.Accelerating, EToolType.Decelerating, 1, TestDisplayName = "AcceleratingToolTest.EffectTool_Test")]
    [InlineData(EToolType.Decelerating, EToolType.Accelerating, -1, TestDisplayName = "DeceleratingToolTest.EffectTool_Test")]
    [InlineData(EToolType.Blessing, EToolType.Cursing, 1, TestDisplayName = "BlessingToolTest.EffectTool_Test")]
    [InlineData(EToolType.Cursing, EToolType.Blessing, -1, TestDisplayName = "CursingToolTest.EffectTool_Test")]
    public void EffectTool_Test(EToolType tool, EToolType opposite, int change)
    {
        // Works only while tool and effect have the same name; otherwise Enum.Parse throws.
        static EEffectType effect(EToolType tool) => Enum.Parse<EEffectType>(tool.ToString());
        // The product changes with whichever of the three values an effect touches, so one formula
        // serves all four tools.
        static float strength(GameEntity pig) => pig.speed.Value * pig.damage.Value * pig.maxHealth.Value;
        var pig = Pig();
        float before = strength(pig);
        Use(opposite, pig);
        SkipFrames(2);
        Assert.Equal(-change, Math.Sign(strength(pig) - before));
        Use(tool, pig);
        SkipFrames(2);
        float after = strength(pig);
        // The strength is compared with the one before both effects. For Blessing, Cursing first
        // gives -1 and then Blessing must give 1; if it only took the curse away, the sign would
        // be 0.
        Assert.Equal((change, true, false), (Math.Sign(after - before), HasEffect(pig, effect(tool)), HasEffect(pig, effect(opposite))));
        SaveWorld();
        LoadWorld();
        pig = Only(EObjectType.Pig);
        // The strength must be exactly the same, so loading may neither lose the effect nor apply
        // it a second time.
        Assert.Equal((after, true), (strength(pig), HasEffect(pig, effect(tool))));
    }
}
