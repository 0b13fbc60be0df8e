namespace Tilewake.Entities;

/// <summary>Issues identities that are free in the present world. They count up, and skip those that a save has reserved.</summary>
public static class UidGenerator
{
    // Continue starts no higher than this. So half of the range is left, which is enough for the longest life of a world
    const int LastStart = int.MaxValue / 2;

    static readonly HashSet<int> reserved = [];
    static int current;

    public static Uid Next()
    {
        do current = current == int.MaxValue ? 2 : current + 1;
        while (reserved.Remove(current));
        return (Uid)current;
    }

    public static void Reserve(Uid uid)
    {
        if ((int)uid > current) reserved.Add((int)uid);
    }

    /// <summary>Lets an identity be issued again when the counting comes to it.</summary>
    public static void Remove(Uid uid) => reserved.Remove((int)uid);

    /// <summary>
    /// Goes on above the highest identity of a save, which tiles and entities share. If that is past the middle of the range, the counting
    /// begins anew instead, and skips those that are taken.
    /// </summary>
    public static void Continue(int[] taken)
    {
        int highest = taken.Max();
        if (highest > LastStart) reserved.UnionWith(taken);
        else if (highest > current)
        {
            current = highest;
            reserved.RemoveWhere(value => value <= current);
        }
    }

    public static void Clear()
    {
        reserved.Clear();
        current = 0;
    }
}
