namespace Loom;

/// <summary>
/// Chance that follows from a place alone (a hash of its coordinates): what it decides looks the same after each start and needs no file.
/// Each purpose has a number of its own, and so its own chance.
/// </summary>
public static class PlaceNoise
{
    /// <summary>From 0 to 1; neighbouring places have nothing in common.</summary>
    public static float Chance(int x, int y, int purpose)
    {
        uint hash = (uint)x * 0x27d4eb2d ^ (uint)y * 0x165667b1 ^ (uint)(purpose + 1) * 0x9e3779b1;
        hash = (hash ^ hash >> 15) * 0x85ebca6b;
        hash = (hash ^ hash >> 13) * 0xc2b2ae35;
        return (hash >> 8) / (float)(1 << 24);
    }

    /// <summary>Value noise: from 0 to 1, without steps; hills and hollows are one unit wide.</summary>
    public static float Smooth(float x, float y, int purpose)
    {
        int i = (int)MathF.Floor(x), j = (int)MathF.Floor(y);
        float f = x - i, g = y - j, u = f * f * (3 - 2 * f), v = g * g * (3 - 2 * g);
        float north = Between(Chance(i, j, purpose), Chance(i + 1, j, purpose), u);
        float south = Between(Chance(i, j + 1, purpose), Chance(i + 1, j + 1, purpose), u);
        return Between(north, south, v);
    }

    /// <summary>
    /// The nearest of many scattered points, as in cellular (Worley) noise. Each square of one unit has one, and its numbers name the
    /// point.
    /// </summary>
    public static (int Column, int Row, Vector2 Point) Nearest(Vector2 place, int purpose)
    {
        (int, int, Vector2) nearest = default;
        float least = float.MaxValue;
        int middleColumn = (int)MathF.Floor(place.X), middleRow = (int)MathF.Floor(place.Y);
        for (int row = middleRow - 1; row <= middleRow + 1; row++)
            for (int column = middleColumn - 1; column <= middleColumn + 1; column++)
            {
                var point = new Vector2(column + 0.2f + 0.6f * Chance(column, row, purpose),
                    row + 0.2f + 0.6f * Chance(column, row, ~purpose));
                float distance = Vector2.DistanceSquared(point, place);
                if (distance >= least) continue;
                least = distance;
                nearest = (column, row, point);
            }
        return nearest;
    }

    // Not float.Lerp: its last digit differs between processors, and a world must be the same on all of them
    static float Between(float from, float to, float part) => from + (to - from) * part;
}
