namespace Tilewake.Tests.World;

public sealed class DamageTests : IDisposable
{
    static readonly Vector2 place = new(4, 4);

    readonly GameFixture game;

    public DamageTests()
    {
        Mock.MapWithSize(16, ETileType.GroundPlain);
        game = new GameFixture().Enter();
    }

    GameEntity Spawn(EObjectType type, Vector2 position, Uid settlement = default)
    {
        GameEntity? unit = null;
        game.Get<IUnitService>().Spawn(type, position, 0, entity => unit = entity);
        game.Run(2);
        if (settlement != Uid.Empty) unit!.ReplaceSettlement(settlement);
        unit!.brain.Value.SetStop(true);
        return unit;
    }

    public void Dispose()
    {
        game.Dispose();
        ResourceSubstitute.Clear();
    }

    [Fact]
    public void An_arrow_hits_the_first_living_stranger_as_hard_as_it_was_shot()
    {
        var archer = Spawn(EObjectType.HumanArcher, new(10, 4));
        var home = game.Get<ISettlementService>().Create(archer.uid.Value).uid.Value;
        archer.ReplaceSettlement(home);
        GameEntity corpse = Spawn(EObjectType.Sheep, place), friend = Spawn(EObjectType.Human, place, home),
            enemy = Spawn(EObjectType.Zombie, place), other = Spawn(EObjectType.Zombie, place);
        corpse.isDead = true;
        GameEntity[] all = [corpse, friend, enemy, other];
        int[] before = [.. all.Select(e => e.health.Value)];
        int strength = archer.damage.Value;
        var flight = new Completable();
        game.Get<IDamageApplyService>().Apply(new ArrowDamage(archer, flight, place.ToVector2Short()));
        archer.ReplaceDamage(strength * 2);
        Assert.Equal(before, all.Select(e => e.health.Value));
        flight.Invoke();
        Assert.Equal([0, 0, strength, 0], before.Zip(all, (health, entity) => health - entity.health.Value));
    }
}
