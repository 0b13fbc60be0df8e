using System.Globalization;

namespace Tilewake.Entities;

/// <summary>The identity of an entity or a tile; 0 stands for none.</summary>
public readonly struct Uid : IEquatable<Uid>
{
    public static readonly Uid Empty = default;

    readonly int value;

    Uid(int value) => this.value = value;

    public static explicit operator Uid(int value) => new(value);
    public static explicit operator int(Uid uid) => uid.value;

    /// <summary>Reads back what <see cref="ToString"/> wrote.</summary>
    public static Uid Parse(string text) => new(int.Parse(text.AsSpan(5), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture));

    public bool Equals(Uid other) => value == other.value;
    public override bool Equals(object? obj) => obj is Uid other && Equals(other);
    public override int GetHashCode() => value;
    public override string ToString() => $"Uid #{value}";

    public static bool operator ==(Uid a, Uid b) => a.value == b.value;
    public static bool operator !=(Uid a, Uid b) => a.value != b.value;

    /// <summary>Not in use: a Uid is compared by its own Equals.</summary>
    public sealed class EqualityComparer : IEqualityComparer<Uid>
    {
        public static readonly EqualityComparer Instance = new();
        public bool Equals(Uid a, Uid b) => a == b;
        public int GetHashCode(Uid uid) => uid.value;
    }
}
