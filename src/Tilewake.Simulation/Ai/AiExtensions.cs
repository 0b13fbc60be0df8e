/*
 * Shortcuts that read the components a service asks for from the entities themselves; an entity
 * without a settlement gives Uid.Empty, so callers can compare settlements without checking first.
 */
using Tilewake.Living;

namespace Tilewake.Ai;

static class AiExtensions
{
    public static Uid GetSettlementUid(this GameEntity entity) => entity.hasSettlement ? entity.settlement.Uid : Uid.Empty;

    public static bool CanConsume(this IUnitMayConsumedDatabase edible, GameEntity consumer, GameEntity consumed) =>
        edible.CanConsume(consumer.objectType.Value, consumed.objectType.Value);

    public static CombatLevelSettings Get(this ICombatDatabase combat, GameEntity entity) =>
        combat.Get(entity.objectType.Value, entity.level.Index);
}
