/*
 * Turns a count of days into years, months and days, and back into text. TotalDays alone decides
 * equality and the hash; the constructor derives the other fields from it, and the Add methods
 * build a new value from the changed total.
 */
namespace Tilewake.Entities;

/// <summary>An age in days, with months of 30 and years of 360 days.</summary>
public readonly struct AgeDate : IEquatable<AgeDate>
{
    public readonly int TotalDays;
    public readonly int TotalMonth;
    public readonly int Days;
    public readonly int Month;
    public readonly int Years;

    public AgeDate(int day, int month, int year)
    {
        // The parts may exceed their usual range, as the total is split anew: 400 days give
        // TotalMonth 13 and Days 10, then Years 1 and Month 1.
        TotalDays = day + 30 * month + 360 * year;
        (TotalMonth, Days) = Split(TotalDays, 30);
        (Years, Month) = Split(TotalMonth, 12);
    }

    // Rounded down, so that the rest is never negative
    static (int Whole, int Left) Split(int value, int by)
    {
        // In C# the rest takes the sign of the value: -1 by 30 gives 0 rest -1, which becomes -1
        // rest 29.
        int rest = value % by;
        return rest < 0 ? (value / by - 1, rest + by) : (value / by, rest);
    }

    public AgeDate AddDays(int days) => new(TotalDays + days, 0, 0);
    public AgeDate AddMonth(int month) => new(TotalDays + 30 * month, 0, 0);
    public AgeDate AddYears(int years) => new(TotalDays + 360 * years, 0, 0);

    public string ToYearMonthString() => $"{Years}:y, {Month}:m";
    public string ToYearMonthDayString() => $"{Years}:y, {Month}:m, {Days}:d";
    public override string ToString() => ToYearMonthDayString();

    public bool Equals(AgeDate other) => TotalDays == other.TotalDays;
    public override bool Equals(object? obj) => obj is AgeDate other && Equals(other);
    public override int GetHashCode() => TotalDays;
}
