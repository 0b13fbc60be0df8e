namespace Loom.Drawing;

/// <summary>
/// Plants, buildings and units of the far view have a size for each turn of the wheel, numbered from 0, the largest. The camera, the
/// shaders and the pictures all take them from here; after a change, run tools/Artwork with the arguments far and ground.
/// </summary>
public static class FarSizes
{
    /// <summary>
    /// The far view has fewer pixels per tile than this. The near view has at least 16, and SceneCamera uses no size in between.
    /// </summary>
    public const double Begin = 13.6;

    /// <summary>How many times smaller each size is than the one before it: as much as a turn of the wheel makes the map smaller.</summary>
    public const double Step = 1.18;

    const double First = 1.35;

    /// <summary>How many times smaller things of this size are than in the near view.</summary>
    public static double Times(int size) => First * Math.Pow(Step, size);

    /// <summary>The most pixels that a tile has with things of this size.</summary>
    public static double WidestTile(int size) => Begin / Math.Pow(Step, size);

    /// <summary>The size in which things are seen at this scale.</summary>
    public static int At(float pixelsPerTile) => Math.Max(0, (int)Math.Floor(Math.Log(Begin / pixelsPerTile, Step)));
}
