using System.Text.Json;
using System.Text.Json.Serialization;

namespace Loom.Drawing;

/// <summary>A group of kinds of ground that are painted alike. The shaders have a constant for each, such as ALL_DRYSEA.</summary>
public enum GroundSort : byte { Sea, Acid, Lava, Ice, DrySea, Soil, Grass, Snow }

/// <summary>A row of shaders/ground.json, which tools/Artwork writes from the list of kinds in its Ground/GroundTextures.cs.</summary>
/// <param name="Land">
/// What the ground is made of, whatever grows on it: meadow and soil are two kinds on one land. All kinds on a land have the same number
/// here.
/// </param>
/// <param name="IsWild">Whether the ground is natural, with borders that wind. Roads and garden beds are made by people.</param>
/// <param name="Bed">How high the ground lies. The lower it lies around a tile of sea, the deeper the sea looks there.</param>
public sealed record GroundKind(string Name, GroundSort Sort, byte Land, bool IsWild, byte Bed, bool HasMountains)
{
    /// <summary>
    /// The <see cref="Bed"/> of all land. The bed of the sea, also of a dry one, is lower: the lower, the darker the water.
    /// </summary>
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
