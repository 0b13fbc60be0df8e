using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Tilewake.World;

/// <summary>A set of tile types as a mask, bit t for type t. In tables it is the list of their names.</summary>
[JsonConverter(typeof(TileLayersConverter))]
public readonly record struct TileLayers(int Flags)
{
    public TileLayers(params ReadOnlySpan<ETileType> layers) : this(Mask(layers)) { }

    public bool Has(ETileType type) => Flags.Has(type);

    static int Mask(ReadOnlySpan<ETileType> layers)
    {
        int flags = 0;
        foreach (var layer in layers) flags |= 1 << (int)layer;
        return flags;
    }
}

/// <summary>Sets of tile types as plain numbers, for code that tests many tiles.</summary>
public static class TileMaskExtensions
{
    public static bool Has(this int mask, ETileType type) => (mask & 1 << (int)type) != 0;
    public static bool Has(this long mask, ETileType type) => (mask & 1L << (int)type) != 0;
}

sealed class TileLayersConverter : JsonConverter<TileLayers>
{
    // Read item by item, so that the message of an error names its place in the table
    public override TileLayers Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        if (reader.TokenType != JsonTokenType.StartArray) throw new JsonException("must be a list of types of ground");
        int flags = 0;
        while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
        {
            if (reader.TokenType != JsonTokenType.String || !Enum.TryParse<ETileType>(reader.GetString(), out var type))
                throw new JsonException($"holds {Encoding.UTF8.GetString(reader.ValueSpan)}, which is no type of ground");
            flags |= 1 << (int)type;
        }
        return new(flags);
    }

    public override void Write(Utf8JsonWriter writer, TileLayers value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, Enum.GetValues<ETileType>().Where(value.Has).ToArray(), TypeOf(options));

    static JsonTypeInfo<ETileType[]> TypeOf(JsonSerializerOptions options) =>
        (JsonTypeInfo<ETileType[]>)options.GetTypeInfo(typeof(ETileType[]));
}
