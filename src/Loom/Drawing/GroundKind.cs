using System.Text.Json;
using System.Text.Json.Serialization;

namespace Loom.Drawing;

/// <summary>What the pictures of a kind of ground have in common. The shaders have a constant for each, such as ALL_DRYSEA.</summary>
public enum GroundSort : byte { Sea, Acid, Lava, Ice, DrySea, Soil, Grass, Snow }

/// <summary>A row of shaders/ground.json. tools/Artwork writes it and says what its columns mean.</summary>
/// <param name="Land">Kinds that belong to one land have the same number here.</param>
public sealed record GroundKind(string Name, GroundSort Sort, byte Land, bool IsWild, byte Bed, bool HasMountains)
{
    /// <summary>The <see cref="Bed"/> of all that isn't the sea. Lower ones make the sea around deeper.</summary>
    public const int Shore = 12;

    public static GroundKind[] Read(string shaders)
    {
        using var file = File.OpenRead(Path.Combine(shaders, "ground.json"));
        return JsonSerializer.Deserialize(file, GroundJson.Default.GroundKindArray)!;
    }
}

[JsonSourceGenerationOptions(PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase, UseStringEnumConverter = true,
    RespectRequiredConstructorParameters = true)]
[JsonSerializable(typeof(GroundKind[]))]
sealed partial class GroundJson : JsonSerializerContext;
