/*
 * Shortens numbers for display by dividing them by the largest fitting power of 1000 and adding
 * that power's suffix.
 */
using System.Globalization;

namespace Tilewake.Foundation;

public static class NumberSuffixHelper
{
    const string Suffixes = "KMGTPEZY";
    /// <summary>
    /// Steps are of 1000 here too, not 1024.
    /// </summary>
    static readonly string[] MemorySuffixes = ["Kb", "Mb", "Gb", "Tb", "Pb"];

    /// <summary>A short text for labels: 1 500 is "2K".</summary>
    public static string ToStringWithSuffix(this int number) => Shorten(number, power => Suffixes[power - 1].ToString());

    public static string ToStringWithMemorySuffix(this long number) => Shorten(number, power => MemorySuffixes[power - 1]);

    static string Shorten(long number, Func<int, string> suffix)
    {
        int power = 0;
        long unit = 1;
        // For 1 500 000, rest is 1500, then 1: power becomes 2, unit 1 000 000, and the text "2M".
        for (long rest = Math.Abs(number) / 1000; rest > 0; rest /= 1000, power++) unit *= 1000;
        if (power == 0) return number.ToString(CultureInfo.InvariantCulture);
        return Math.Round((decimal)number / unit, MidpointRounding.AwayFromZero).ToString(CultureInfo.InvariantCulture) + suffix(power);
    }
}
