using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

/// <summary>Writes tables with one row per line, as they are written by hand, so that changing a cell changes only one line.</summary>
static class TableText
{
    static readonly JsonSerializerOptions plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>The text of the file with the new table in it.</summary>
    /// <param name="name">The name of the file, or the file and a list in it, separated by a dot.</param>
    /// <param name="changed">Files changed so far but not written yet: several lists may belong to one file.</param>
    public static GeneratedFile Place(string folder, string name, string answer, List<GeneratedFile> changed)
    {
        var file = new FileInfo(Path.Combine(folder, name.Split('.')[0] + ".json"));
        string before = changed.FindLast(known => known.FileInfo.FullName == file.FullName)?.FileData ?? File.ReadAllText(file.FullName);
        var (table, answered) = (Parse(file.Name, before), Parse(name, answer));
        if (name.Split('.') is not [_, var list, ..])
        {
            TableShape.Check(name, table, answered);
            return new(file, Write(answered));
        }
        TableShape.Check(name, table[list], answered);
        table[list] = answered;
        return new(file, Write(table));
    }

    static JsonNode Parse(string name, string text)
    {
        try { return JsonNode.Parse(text) ?? throw new JsonException("is empty"); }
        catch (JsonException e) { throw new JsonException($"{name}: {e.Message}", e); }
    }

    static string Write(JsonNode table) =>
        "{\n" + string.Join(",\n", table.AsObject().Select(part => $"  {Name(part.Key)}: {Part(part.Value)}")) + "\n}\n";

    static string Part(JsonNode? part) => part is JsonArray { Count: > 0 } rows && rows[0] is JsonObject
        ? "[\n" + string.Join(",\n", rows.Select(row => "    " + Cell(row))) + "\n  ]"
        : Cell(part);

    static string Cell(JsonNode? cell) => cell switch
    {
        JsonObject row => $"{{{string.Join(", ", row.Select(part => $"{Name(part.Key)}: {Cell(part.Value)}"))}}}",
        JsonArray items => $"[{string.Join(", ", items.Select(Cell))}]",
        null => "null",
        _ => cell.ToJsonString(plain),
    };

    static string Name(string name) => JsonSerializer.Serialize(name, plain);
}
