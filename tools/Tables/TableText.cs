using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

/// <summary>
/// Puts new values into the text of a table. What has not changed stays as it was written by hand; new tables get one row per line.
/// </summary>
static class TableText
{
    static readonly JsonSerializerOptions plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    static readonly JsonDocumentOptions withComments = new() { CommentHandling = JsonCommentHandling.Skip };

    /// <summary>The text of the file with the new table in it.</summary>
    /// <param name="name">The name of the file, or the file and a list in it, separated by a dot.</param>
    /// <param name="changed">Files changed so far but not written yet: several lists may belong to one file.</param>
    public static GeneratedFile Place(string folder, string name, string answer, List<GeneratedFile> changed)
    {
        var file = new FileInfo(Path.Combine(folder, name.Split('.')[0] + ".json"));
        string before = changed.FindLast(known => known.FileInfo.FullName == file.FullName)?.FileData ?? File.ReadAllText(file.FullName);
        var table = Parse(file.Name, before);
        var now = Parse(name, answer);
        if (name.Split('.') is not [_, var list, ..]) TableShape.Check(name, table, now);
        else
        {
            TableShape.Check(name, table[list], now);
            var whole = Parse(file.Name, before);
            whole[list] = now;
            now = whole;
        }
        return new(file, Update(before, table, now));
    }

    /// <summary>Changes only the text of values that have changed.</summary>
    /// <param name="depth">0 for a whole table, 1 for a list in it.</param>
    static string Update(string text, JsonNode? before, JsonNode? now, int depth = 0)
    {
        if (JsonNode.DeepEquals(before, now)) return text;
        var (frame, items) = Split(text);
        JsonNode?[] old = Items(before), next = Items(now);
        bool areLists = before is JsonArray && now is JsonArray;
        if (areLists ? old.Length == next.Length : old.Length > 0 && before is JsonObject && Fields(before).SequenceEqual(Fields(now)))
            return string.Concat(items.Select((item, i) => frame[i] + Update(item, old[i], next[i], depth + 1))) + frame[^1];
        if (areLists && old.Length > 1)
        {
            string keep(JsonNode? item)
            {
                int place = Array.FindIndex(old, known => JsonNode.DeepEquals(known, item));
                return place < 0 ? Cell(item) : items[place];
            }
            return frame[0] + string.Join(frame[1], next.Select(keep)) + frame[^1];
        }
        return depth switch { 0 => Write(now!), 1 => Part(now), _ => Cell(now) };
    }

    static IEnumerable<string> Fields(JsonNode? node) => node is JsonObject row ? row.Select(field => field.Key) : [];

    static JsonNode?[] Items(JsonNode? node) => node switch
    {
        JsonObject row => [.. row.Select(field => field.Value)],
        JsonArray items => [.. items],
        _ => [],
    };

    /// <summary>The texts of all values in an object or list, and what stands before, between and after them.</summary>
    static (List<string> Frame, List<string> Items) Split(string text)
    {
        byte[] bytes = Encoding.UTF8.GetBytes(text);
        var reader = new Utf8JsonReader(bytes, new() { CommentHandling = JsonCommentHandling.Skip });
        var frame = new List<string>();
        var items = new List<string>();
        int end = 0;
        reader.Read();
        while (reader.Read() && reader.TokenType is not (JsonTokenType.EndObject or JsonTokenType.EndArray))
        {
            if (reader.TokenType == JsonTokenType.PropertyName) reader.Read();
            int start = (int)reader.TokenStartIndex;
            reader.Skip();
            frame.Add(Encoding.UTF8.GetString(bytes, end, start - end));
            end = (int)reader.BytesConsumed;
            items.Add(Encoding.UTF8.GetString(bytes, start, end - start));
        }
        frame.Add(Encoding.UTF8.GetString(bytes, end, bytes.Length - end));
        return (frame, items);
    }

    static JsonNode Parse(string name, string text)
    {
        try { return JsonNode.Parse(text, documentOptions: withComments) ?? throw new JsonException("is empty"); }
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
