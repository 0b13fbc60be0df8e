namespace Artwork.World;

/// <summary>Creatures that come in sizes are drawn by rule instead of by hand.</summary>
public static class Creatures
{
    /// <summary>A drop of acid with eyes, looking right.</summary>
    public static Canvas Slime(int width, int height)
    {
        var slime = new Canvas(width, height);
        slime.Paint((x, y, _) =>
        {
            // Round above, with a flat foot
            double dx = (x + .5) / width * 2 - 1, dy = 1 - (y + .5) / height * 1.62, light = dy * .7 - dx * .55;
            if (Math.Pow(Math.Abs(dx), 2.3) + Math.Pow(Math.Abs(dy), 2.3) > 1) return Pixel.Clear;
            // Darker than the acid that it swims in
            return light > .62 ? 'q' : light > .1 ? 'p' : light > -.5 ? 'o' : 'n';
        });
        int eye = height / 2, size = height > 11 ? 3 : height > 4 ? 2 : 1;
        slime.Fill(width / 2 + width / 12, eye, size - 1, size, 'K').Fill(width - width / 4, eye, size - 1, size, 'K');
        slime.Fill(width / 4, height / 4, size, 1, 'W').Fill(width / 4, height / 4 + 1, 1, size > 1 ? 1 : 0, 'W');
        return slime.Outlined();
    }

    /// <summary>A beetle out of old times, with rings in its shell.</summary>
    /// <param name="step">Which legs are in front: 0 to 2.</param>
    public static Canvas Beetle(int width, int height, int step)
    {
        var beetle = new Canvas(width + 6, height + 6);
        int headX = width - 1, headY = (int)(height * .58) + 2, head = Math.Max(2, height / 4);
        double cx = width * .46, cy = height * .5 + 2, rx = width * .46, ry = height * .42;
        for (int leg = 0; leg < 5; leg++)
        {
            int x = (int)(cx + (leg - 2) * rx * .4), swing = step == 0 ? 0 : (leg + step) % 2 * 2 - 1;
            for (int y = (int)cy; y < height + 3; y++) beetle[x + (y > cy + ry * .8 ? swing : 0), y] = 'a';
        }
        for (int y = 0; y < beetle.Height; y++)
            for (int x = 0; x < beetle.Width; x++)
            {
                double dx = (x + .5 - cx) / rx, dy = (y + .5 - cy) / ry;
                if (dx * dx + dy * dy <= 1)
                {
                    double light = -dx * .3 - dy * .75;
                    bool isRing = (int)(x + dy * dy * 2) % Math.Max(3, width / 5) == 0;
                    char lit = light > .55 ? 'x' : light > .15 ? 'd' : light > -.35 ? 'c' : 'b';
                    beetle[x, y] = !isRing || lit == 'b' ? lit : lit == 'c' ? 'a' : 'b';
                }
                if (Math.Pow(x - headX, 2) + Math.Pow(y - headY, 2) <= head * head * .8) beetle[x, y] = y < headY ? 'c' : 'b';
            }
        beetle.Fill(headX + head / 2, headY - head / 3, head > 3 ? 2 : 1, head > 3 ? 2 : 1, 'Y');
        beetle = beetle.Outlined();
        for (int i = 0; i < head + 1; i++)
            beetle[headX + 1 + head / 2 + i / 2, headY - head + 1 - i] = beetle[headX + head + i, headY - head / 2 - i / 2] = 'K';
        return beetle;
    }
}
