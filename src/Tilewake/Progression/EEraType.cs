/*
 * Keys the rows of DailyEnergyTable, which throws for an era without one.
 */
namespace Tilewake.Progression;

public enum EEraType
{
    Prehistoric, Primal, Agricultural, EMedieval, Medieval,
}
