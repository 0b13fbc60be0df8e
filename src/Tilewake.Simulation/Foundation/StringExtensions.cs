using System.Globalization;

namespace Tilewake.Foundation;

/// <summary>Turns texts from the tables in assets/tables into values.</summary>
public static class StringExtensions
{
    /// <summary>Reads "#RRGGBB" or "#RRGGBBAA"; anything without the leading sign is black.</summary>
    public static Color ToColor(this string? s)
    {
        if (string.IsNullOrEmpty(s) || s[0] != '#') return Color.black;
        float part(int at) => byte.Parse(s.AsSpan(at, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;
        return new(part(1), part(3), part(5), s.Length == 9 ? part(7) : 1);
    }

    /// <summary>The member of that name; the first one when the text is too short to be a name.</summary>
    public static T ToEnum<T>(this string? s) where T : struct, Enum => s is null || s.Length < 2 ? default : Enum.Parse<T>(s);
}
