using System.Text.Json;
using System.Text.Json.Nodes;

/// <summary>
/// Checks that an answer has the same structure as the table it replaces, so that an error message is never written as a table.
/// </summary>
static class TableShape
{
    /// <param name="before">The table, or the list in one, that is replaced.</param>
    /// <exception cref="JsonException">Names the place that differs.</exception>
    public static void Check(string name, JsonNode? before, JsonNode? now)
    {
        Check(name, [before], now, isRow: true);
        CheckRows(name, before, now);
        if (now is not JsonObject table) return;
        foreach (var (key, list) in table) CheckRows($"{name}.{key}", before?[key], list);
    }

    // An empty answer comes from a sheet that was not found rather than from somebody who removed all rows
    static void CheckRows(string name, JsonNode? before, JsonNode? now)
    {
        if (before is JsonArray { Count: > 0 } && now is JsonArray { Count: 0 }) throw new JsonException($"{name} has no rows any more");
    }

    /// <param name="before">All values that this place had before.</param>
    /// <param name="isRow">Whether this is a row: then it needs the fields that all other rows have. Objects within a row may have
    /// different keys.</param>
    static void Check(string place, IReadOnlyList<JsonNode?> before, JsonNode? now, bool isRow = false)
    {
        if (before.Count == 0) return;
        if (!before.Any(known => Kind(known) == Kind(now))) throw new JsonException($"{place} is {Kind(now)} and was {Kind(before[0])}");
        if (now is JsonObject row)
        {
            var rows = before.OfType<JsonObject>().ToArray();
            var everywhere = rows[0].Select(field => field.Key).Where(key => rows.All(known => known.ContainsKey(key)));
            if (isRow && everywhere.FirstOrDefault(key => !row.ContainsKey(key)) is { } missing)
                throw new JsonException($"{place} has no \"{missing}\", which was everywhere before");
            foreach (var (key, value) in row)
            {
                var values = rows.Where(known => known.ContainsKey(key)).Select(known => known[key]);
                Check($"{place}.{key}", [.. values], value, isRow && value is JsonArray);
            }
        }
        if (now is not JsonArray items) return;
        var known = before.OfType<JsonArray>().SelectMany(list => list).ToArray();
        for (int i = 0; i < items.Count; i++) Check($"{place}[{i}]", known, items[i], isRow);
    }

    static string Kind(JsonNode? node) => node?.GetValueKind() switch
    {
        null or JsonValueKind.Null => "empty",
        JsonValueKind.True or JsonValueKind.False => "true or false",
        JsonValueKind.Object => "an object",
        JsonValueKind.Array => "a list",
        JsonValueKind.Number => "a number",
        _ => "a text",
    };
}
