/*
 * Converts colours to hex text and vectors; channels are clamped to 0 to 1 and their fractions cut
 * off, so 0.5 becomes 7F.
 */
namespace Tilewake.Foundation;

public static class ColorExtension
{
    public static byte ToByte(float f) => (byte)(Math.Clamp((double)f, 0, 1) * 255);
    public static string ToRgbHex(this Color c) => $"#{ToByte(c.r):X2}{ToByte(c.g):X2}{ToByte(c.b):X2}";
    public static string ToRgbaHex(this Color c) => $"{c.ToRgbHex()}{ToByte(c.a):X2}";

    public static Vector3 ToVector3(this Color c) => new(c.r, c.g, c.b);
    public static Color ToColor(this Vector3 v) => new(v.X, v.Y, v.Z);
}
