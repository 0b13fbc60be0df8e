namespace Artwork.World;

/// <summary>
/// Draws what stands and moves in the world. Names begin with the type of the object, then come variant, animation and frame:
/// "tree/4" a variant · "human/3/walk-side/1" look 3, its second step · "human-hut/1/0" level 1, first variant · "fire/2" a frame
/// </summary>
public static class WorldSheet
{
    public static void Draw() => Collect().Write();

    public static Atlas Collect()
    {
        var atlas = new Atlas("world", 1024);
        NatureSprites.AddTo(atlas);
        UnitSprites.AddTo(atlas);
        BuildingSprites.AddTo(atlas);
        EffectSprites.AddTo(atlas);
        return atlas;
    }
}
