namespace Tilewake.Settlements;

/// <summary>Boats that lie still haul in their nets from time to time. The crew eats at sea, and the catch feeds the village.</summary>
public sealed class FishingSystem(ITimeProvider timeProvider, GameContext game, ICooldownService cooldowns, IItemService items,
    IRandomProvider random, WorldParticles particles, IWorldAudioEngine audio) : IntervalExecuteSystem(timeProvider, 1)
{
    // All food is counted as wheat, like the berries of the bushes
    static readonly ItemVo haul = new(EItemType.Wheat, 10);

    readonly Group<GameEntity> units = game.GetGroup(GameMatcher.AllOf(GameMatcher.Unit, GameMatcher.Position, GameMatcher.Settlement)
        .NoneOf(GameMatcher.Dead, GameMatcher.Destroyed));

    protected override void UpdateInterval()
    {
        foreach (var boat in units)
        {
            if (boat.objectType.Value != EObjectType.FishingBoat || !boat.hasTask || boat.task.Value != ETaskType.Idle) continue;
            float pause = random.Range(ConstantValues.FISHING_PLACE_TIME_MIN, ConstantValues.FISHING_PLACE_TIME_MAX);
            if (!cooldowns.AddCooldown(boat.uid.Value, ECooldownType.Harvest, pause)) continue;
            items.AddItems(boat.settlement.Uid, haul);
            boat.ReplaceHunger(boat.maxHunger.Value);
            particles.Add(particles.Sprites("splash-water"), boat.position.Value, 0.4f);
            audio.Play("Splash", boat.position.Value);
        }
    }
}
