/*
 * Ties bots to settlements; PopulationCounterSystem reports here each unit that leaves an existing
 * settlement.
 */
namespace Tilewake.Settlements;

public interface ISettlementBotManager
{
    void AddBotFor(SettlementEntity settlement);
    void RemoveBotFor(SettlementEntity settlement);
    void RemoveUnitFromSettlement(SettlementEntity settlement, GameEntity unit);
}
