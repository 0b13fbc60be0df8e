namespace Tilewake.World;

/// <summary>
/// A field of random heights whose opposite edges fit together (the diamond-square algorithm). Points far apart get random heights first.
/// Then, pass by pass, the points between them get the mean of their neighbours plus a smaller and smaller random number. Its sides are
/// powers of two.
/// </summary>
public sealed class SampleGenerator
{
    readonly int width, height;
    readonly double[] values;

    public SampleGenerator(int width, int height, int firstStep, Func<uint> seeds)
    {
        this.width = width;
        this.height = height;
        values = new double[width * height];
        var random = new RandomGenerator(seeds());
        for (int y = 0; y < height; y += firstStep)
            for (int x = 0; x < width; x += firstStep) At(x, y) = Spread(ref random);

        double scale = 1.0 / width, k = 1;
        for (int step = firstStep; ; step /= 2)
        {
            Squares(step, scale, new(seeds()));
            Diamonds(step, scale, new(seeds()));
            scale *= k + 0.8;
            k *= 0.3;
            if (step <= 3) return;
        }
    }

    public double this[int index] => values[index];

    ref double At(int x, int y) => ref values[(x & width - 1) + (y & height - 1) * width];

    static double Spread(ref RandomGenerator random) => 2 * random.NextDouble() - 1;

    void Squares(int step, double scale, RandomGenerator random)
    {
        int half = step / 2;
        for (int y = 0; y < height; y += step)
            for (int x = 0; x < width; x += step)
                At(x + half, y + half) =
                    (At(x, y) + At(x + step, y) + At(x, y + step) + At(x + step, y + step)) * 0.25 + Spread(ref random) * step * scale;
    }

    void Diamonds(int step, double scale, RandomGenerator random)
    {
        int half = step / 2;
        for (int y = 0; y < height; y += step)
            for (int x = 0; x < width; x += step)
            {
                double across = (At(x, y) + At(x + step, y) + At(x + half, y + half) + At(x + half, y - half)) * 0.25
                    + Spread(ref random) * step * scale * 0.5;
                double along = (At(x, y) + At(x, y + step) + At(x + half, y + half) + At(x - half, y + half)) * 0.25
                    + Spread(ref random) * step * scale * 0.5;
                At(x + half, y) = across;
                At(x, y + half) = along;
            }
    }
}
