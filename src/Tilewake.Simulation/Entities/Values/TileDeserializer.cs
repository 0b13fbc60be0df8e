namespace Tilewake.Entities;

/// <summary>Reads the tiles that a cell of a table names. Not in use.</summary>
public static class TileDeserializer
{
    public static ETileType[] Deserialize(string? data) =>
        data == ConstantValues.Tiles.ALL ? Enum.GetValues<ETileType>() : [data.ToEnum<ETileType>()];

    /// <summary>The tiles of several cells, each once.</summary>
    public static ETileType[] Deserialize(IEnumerable<string?> datas) => [.. datas.SelectMany(Deserialize).Distinct()];
}
