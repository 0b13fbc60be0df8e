/*
 * Tells whether a position lies in one of the garden beds, completed or not, stopping at the first
 * match.
 */
namespace Tilewake.Entities;

public static class SettlementUtils
{
    public static bool IsGardenBedArea(GardenBedComponent gardenBed, Vector2Short position)
    {
        foreach (var bed in gardenBed.Value)
            if (bed.Zone.Contains(position)) return true;
        return false;
    }
}
