namespace Tilewake.Presentation;

public static class LookVariants
{
    /// <summary>
    /// Which of its looks a thing has: the one that an older save kept, else one that follows from its uid. So pictures take nothing from
    /// the chance of the rules.
    /// </summary>
    public static int Variant(this GameEntity entity, int count) => entity.hasSpriteIndex && (uint)entity.spriteIndex.Value < (uint)count
        ? entity.spriteIndex.Value : (int)RandomGenerator.FromIndex(7, (uint)(int)entity.uid.Value).Next((uint)count);
}
