/*
 * Turns version texts into three numbers that can be ordered: FromString and Stored both read
 * through TryParse and differ in what a bad text leads to, and the operators rest on CompareTo.
 */
using System.Globalization;

namespace Tilewake.Persistence;

/// <summary>The version of the application, as three numbers.</summary>
public readonly record struct Version(int major, int minor, int patch) : IComparable<Version>
{
    /// <summary>Missing numbers are 0, a fourth one is ignored.</summary>
    public static Version FromString(string text) =>
        TryParse(text, out var version) ? version : throw new ArgumentException("version " + text + " has wrong format");

    /// <summary>A text that can't be read counts as the oldest version.</summary>
    public static Version Stored(string text) => TryParse(text, out var version) ? version : default;

    /// <summary>
    /// False for an empty text, a part such as "1-beta", or a number too large for an int.
    /// </summary>
    public static bool TryParse(string text, out Version version)
    {
        Span<int> numbers = [0, 0, 0];
        string[] parts = text.Split('.');
        // Set before the loop, so "1.x" leaves 0.0.0, not 1.0.0.
        version = default;
        for (int i = 0; i < Math.Min(3, parts.Length); i++)
            if (!int.TryParse(parts[i], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out numbers[i])) return false;
        version = new(numbers[0], numbers[1], numbers[2]);
        return true;
    }

    /// <summary>
    /// Major decides first, as a number: 1.10.0 is above 1.9.9, though as text it would sort below.
    /// </summary>
    public int CompareTo(Version other) => (major, minor, patch).CompareTo((other.major, other.minor, other.patch));
    /// <summary>
    /// GameStateDao stores this text and reads it back with Stored, so TryParse must accept it.
    /// </summary>
    public override string ToString() => $"{major}.{minor}.{patch}";

    public static bool operator <(Version a, Version b) => a.CompareTo(b) < 0;
    public static bool operator <=(Version a, Version b) => a.CompareTo(b) <= 0;
    public static bool operator >(Version a, Version b) => a.CompareTo(b) > 0;
    public static bool operator >=(Version a, Version b) => a.CompareTo(b) >= 0;
}
