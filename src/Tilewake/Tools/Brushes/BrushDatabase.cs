/*
 * Loads the brush shapes when it is constructed and then serves them from memory. Read cuts a file
 * into blocks at the marker lines, and Build makes a brush of each block.
 */
using Tilewake.Outside;

namespace Tilewake.Tools;

/// <summary>
/// The brush shapes of assets/brushes: one file per name. In it each size begins with "@" and its number, and "#" is a filled cell.
/// </summary>
public sealed class BrushDatabase : IBrushDatabase
{
    /// <summary>
    /// Decides which files are loaded and in which order Brushes lists them.
    /// </summary>
    static readonly string[] order = [ConstantValues.BrushName.CIRCLE, ConstantValues.BrushName.RECT, ConstantValues.BrushName.RHOMBUS,
        ConstantValues.BrushName.SPRAY, ConstantValues.BrushName.EARTHQUAKE];

    readonly Dictionary<string, BrushVo> byName;

    public BrushDatabase(Assets assets) =>
        byName = order.ToDictionary(name => name, name => new BrushVo(name, Read(assets.Path("brushes", name + ".txt"))));

    public IReadOnlyList<BrushVo> Brushes => [.. order.Select(name => byName[name])];

    /// <summary>
    /// The size is an index from 0 in the order of the file; the number after "@" isn't read.
    /// </summary>
    public Brush GetBrush(string name, int size) =>
        byName.TryGetValue(name, out var brush) && brush.Sizes.HasIndex(size) ? brush.Sizes[size]
        : throw new KeyNotFoundException($"[BrushDatabase] No brush {name} of size {size}");

    static List<Brush> Read(string file)
    {
        var sizes = new List<Brush>();
        var rows = new List<string>();
        // The added marker closes the last block, which has none after it.
        foreach (string line in File.ReadLines(file).Append("@"))
        {
            if (!line.StartsWith('@'))
            {
                rows.Add(line);
                continue;
            }
            // Nothing has been collected at the first marker, so no brush is built there.
            if (rows.Count > 0) sizes.Add(Build(file, rows));
            rows.Clear();
        }
        return sizes;
    }

    static Brush Build(string file, List<string> rows)
    {
        int width = rows[0].Length;
        // A brush keeps each row in one ulong, hence 64.
        if (width > 64 || rows.Exists(row => row.Length != width))
            throw new InvalidDataException($"[BrushDatabase] {file}: all rows of a brush must be equally long, and 64 at most");
        var brush = new Brush(rows.Count, width, false);
        // The file's last row becomes row 0: of three rows, y = 0 reads the third and y = 2 the
        // first.
        for (int y = 0; y < rows.Count; y++)
            for (int x = 0; x < width; x++)
                if (rows[^(y + 1)][x] == '#') brush.Fill(x, y);
        return brush;
    }
}
