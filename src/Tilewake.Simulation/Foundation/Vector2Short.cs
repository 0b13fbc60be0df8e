/*
 * Calculates with pairs of 16-bit whole numbers and converts them to and from other vector types.
 * Sums and products are worked out as int and then narrowed by the int constructor, except where a
 * Vector2Int takes part: there the result stays a Vector2Int. The instance methods Set, Scale and
 * Clamp overwrite the value they are called on, while the operators return a new one. Both Equals
 * methods and the comparer rest on the == operator.
 */
namespace Tilewake.Foundation;

/// <summary>A tile, or an offset, direction or size in tiles. What does not fit into 16 bits wraps around.</summary>
public struct Vector2Short(short x, short y) : IEquatable<Vector2Short>
{
    public static readonly Vector2ShortEqualityComparer Comparer = new();

    public static readonly Vector2Short zero = new(0, 0);
    public static readonly Vector2Short one = new(1, 1);
    public static readonly Vector2Short up = new(0, 1);
    public static readonly Vector2Short down = new(0, -1);
    public static readonly Vector2Short left = new(-1, 0);
    public static readonly Vector2Short right = new(1, 0);
    public static readonly Vector2Short upRight = new(1, 1);
    public static readonly Vector2Short upLeft = new(-1, 1);
    public static readonly Vector2Short downLeft = new(-1, -1);
    public static readonly Vector2Short downRight = new(1, -1);

    public short x = x;
    public short y = y;

    /// <summary>
    /// Keeps the low 16 bits of each number: 40000 becomes -25536.
    /// </summary>
    public Vector2Short(int x, int y) : this((short)x, (short)y) { }

    public readonly float magnitude => (float)Math.Sqrt(sqrMagnitude);
    /// <summary>
    /// An int, since squares soon outgrow 16 bits: (300, 400) gives 250000 and a magnitude of 500.
    /// </summary>
    public readonly int sqrMagnitude => x * x + y * y;
    /// <summary>
    /// The shortest vector other than zero has length 1, so the test catches just the zero vector,
    /// which would otherwise be divided by 0. (3, 4) gives (0.6, 0.8).
    /// </summary>
    public readonly Vector2 normalized => magnitude > 1e-5f ? new(x / magnitude, y / magnitude) : default;

    public void Set(short newX, short newY) => (x, y) = (newX, newY);

    public void Scale(Vector2Short scale) => this *= scale;

    /// <summary>Where a lower bound exceeds its upper one, the upper one wins.</summary>
    public void Clamp(Vector2Short min, Vector2Short max) => this = Min(max, Max(min, this));

    /// <summary>
    /// The difference is itself a Vector2Short, so on each axis it must fit into 16 bits.
    /// </summary>
    public static float Distance(Vector2Short a, Vector2Short b) => (a - b).magnitude;
    public static Vector2Short Min(Vector2Short lhs, Vector2Short rhs) => new(Math.Min(lhs.x, rhs.x), Math.Min(lhs.y, rhs.y));
    public static Vector2Short Max(Vector2Short lhs, Vector2Short rhs) => new(Math.Max(lhs.x, rhs.x), Math.Max(lhs.y, rhs.y));
    public static Vector2Short Scale(Vector2Short a, Vector2Short b) => a * b;

    /// <summary>
    /// Rounds down for negative numbers too: -0.5 gives -1, where a plain cast would give 0.
    /// </summary>
    public static Vector2Short FloorToInt(Vector2 v) => new((int)Math.Floor((double)v.X), (int)Math.Floor((double)v.Y));
    public static Vector2Short CeilToInt(Vector2 v) => new((int)Math.Ceiling((double)v.X), (int)Math.Ceiling((double)v.Y));
    /// <summary>
    /// Halves go to the even neighbour: 0.5 gives 0, while 1.5 and 2.5 both give 2. Pass
    /// AwayFromZero to the other overload to get 3 for 2.5.
    /// </summary>
    public static Vector2Short RoundToInt(Vector2 v) => RoundToInt(v, MidpointRounding.ToEven);
    public static Vector2Short RoundToInt(Vector2 v, MidpointRounding rule) =>
        new((int)Math.Round((double)v.X, rule), (int)Math.Round((double)v.Y, rule));

    public static Vector2Short operator +(Vector2Short a, Vector2Short b) => new(a.x + b.x, a.y + b.y);
    public static Vector2Short operator -(Vector2Short a, Vector2Short b) => new(a.x - b.x, a.y - b.y);
    /// <summary>
    /// -32768 has no positive counterpart in 16 bits and stays as it is.
    /// </summary>
    public static Vector2Short operator -(Vector2Short a) => new(-a.x, -a.y);
    /// <summary>
    /// Multiplies axis by axis; it is not a dot product.
    /// </summary>
    public static Vector2Short operator *(Vector2Short a, Vector2Short b) => new(a.x * b.x, a.y * b.y);
    public static Vector2Short operator *(Vector2Short a, int n) => new(a.x * n, a.y * n);

    /// <summary>
    /// Int2 and Vector2Short convert into each other implicitly; these exact overloads settle that
    /// a mixed sum, difference or product is a Vector2Short.
    /// </summary>
    public static Vector2Short operator +(Int2 a, Vector2Short b) => new(a.x + b.x, a.y + b.y);
    public static Vector2Short operator +(Vector2Short a, Int2 b) => new(a.x + b.x, a.y + b.y);
    public static Vector2Short operator -(Int2 a, Vector2Short b) => new(a.x - b.x, a.y - b.y);
    public static Vector2Short operator -(Vector2Short a, Int2 b) => new(a.x - b.x, a.y - b.y);
    public static Vector2Short operator *(Int2 a, Vector2Short b) => new(a.x * b.x, a.y * b.y);
    public static Vector2Short operator *(Vector2Short a, Int2 b) => new(a.x * b.x, a.y * b.y);

    /// <summary>
    /// The result is not narrowed: 30000 + 30000 stays 60000.
    /// </summary>
    public static Vector2Int operator +(Vector2Int a, Vector2Short b) => new(a.x + b.x, a.y + b.y);
    public static Vector2Int operator +(Vector2Short a, Vector2Int b) => new(a.x + b.x, a.y + b.y);
    public static Vector2Int operator -(Vector2Int a, Vector2Short b) => new(a.x - b.x, a.y - b.y);
    public static Vector2Int operator -(Vector2Short a, Vector2Int b) => new(a.x - b.x, a.y - b.y);
    public static Vector2Int operator *(Vector2Int a, Vector2Short b) => new(a.x * b.x, a.y * b.y);
    public static Vector2Int operator *(Vector2Short a, Vector2Int b) => new(a.x * b.x, a.y * b.y);

    public static bool operator ==(Vector2Short a, Vector2Short b) => a.x == b.x && a.y == b.y;
    public static bool operator !=(Vector2Short a, Vector2Short b) => !(a == b);

    /// <summary>
    /// Implicit because a float holds every 16-bit number exactly.
    /// </summary>
    public static implicit operator Vector2(Vector2Short v) => new(v.x, v.y);
    /// <summary>
    /// Needs a cast, so that the added z of 0 is visible where it happens.
    /// </summary>
    public static explicit operator Vector3(Vector2Short v) => new(v.x, v.y, 0);
    public static explicit operator Vector3Int(Vector2Short v) => new(v.x, v.y, 0);
    /// <summary>
    /// Narrows without a cast in the calling code, so the components must fit into 16 bits.
    /// </summary>
    public static implicit operator Vector2Short(Int2 v) => new(v.x, v.y);
    public static implicit operator Int2(Vector2Short v) => new(v.x, v.y);

    public readonly bool Equals(Vector2Short other) => this == other;
    public override readonly bool Equals(object? obj) => obj is Vector2Short other && this == other;
    /// <summary>
    /// (1, 0) and (0, 33) both give 33; such collisions are allowed, since equality decides in the
    /// end. The hash follows the fields, so a key must not change while a hash table holds it.
    /// </summary>
    public override readonly int GetHashCode() => (x * 33) ^ y;
    public override readonly string ToString() => $"({x}, {y})";
}

/// <summary>
/// Hands the type's own equality and hash to collections that ask for a comparer; it has no state,
/// so one instance can be shared.
/// </summary>
public sealed class Vector2ShortEqualityComparer : IEqualityComparer<Vector2Short>
{
    public bool Equals(Vector2Short a, Vector2Short b) => a == b;
    public int GetHashCode(Vector2Short v) => v.GetHashCode();
}
