namespace Artwork.Drawing;

/// <summary>Random numbers from 0 to 1 for a place and a seed, the same in every run.</summary>
public static class Chance
{
    public static double At(int x, int y, int seed = 0)
    {
        unchecked
        {
            uint h = (uint)x * 0x27d4eb2d ^ (uint)y * 0x165667b1 ^ (uint)(seed + 1) * 0x9e3779b1;
            h = (h ^ h >> 15) * 0x85ebca6b;
            h = (h ^ h >> 13) * 0xc2b2ae35;
            return (h ^ h >> 16) / 4294967296.0;
        }
    }

    /// <summary>Smooth noise with one random value per unit (value noise).</summary>
    /// <param name="period">Units after which it repeats; 0 for never.</param>
    public static double Smooth(double x, double y, int seed = 0, int period = 0)
    {
        int i = (int)Math.Floor(x), j = (int)Math.Floor(y);
        double f = x - i, g = y - j, u = f * f * (3 - 2 * f), v = g * g * (3 - 2 * g);
        double at(int a, int b) => period > 0 ? At(Wrap(a, period), Wrap(b, period), seed) : At(a, b, seed);
        return (at(i, j) * (1 - u) + at(i + 1, j) * u) * (1 - v) + (at(i, j + 1) * (1 - u) + at(i + 1, j + 1) * u) * v;
    }

    public static int Wrap(int value, int period) => (value % period + period) % period;
}
