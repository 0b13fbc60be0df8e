namespace Artwork.World;

/// <summary>Draws what stands and moves in the world.</summary>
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
