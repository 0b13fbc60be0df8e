namespace Tilewake.Entities;

/// <summary>
/// Issues identities that nobody in the present world holds: they count up, and what a save brought from further on is skipped.
/// </summary>
public static class UidGenerator
{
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

    /// <summary>Goes on above the highest identity of a save, which tiles and entities share.</summary>
    public static void ContinueAbove(int highest)
    {
        if (highest <= current) return;
        current = highest;
        reserved.RemoveWhere(value => value <= current);
    }

    public static void Clear()
    {
        reserved.Clear();
        current = 0;
    }
}
