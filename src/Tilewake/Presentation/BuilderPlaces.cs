using Loom.Drawing;
using Tilewake.Settlements;

namespace Tilewake.Presentation;

/// <summary>
/// Where builders are shown: beside or in front of the walls, so that their hammers hit them. In the simulation they stand up to a tile
/// away.
/// </summary>
public sealed class BuilderPlaces(IBuildingParametersDatabase buildings, IBuildingPrefabsDatabase looks)
{
    /// <summary>How far from the middle of a builder the hammer hits, in tiles.</summary>
    public const float Reach = 0.55f;

    // How much closer to a pier or palisade a builder is shown than he stands in the simulation, and how far in front of a house
    const float Closer = 0.4f, InFront = 0.15f;

    /// <param name="site">The tile of the building.</param>
    /// <returns>The place, and whether the work is to the left of it.</returns>
    public (Vector2 Place, bool IsLeft) Find(GameEntity builder, EObjectType type, int level, Vector2 site)
    {
        var from = builder.position.Value;
        float own = builder.Chance(EOwnChance.BuilderPlace).NextFloat();
        if (type.IsBuildingTile())
        {
            // The builder stays on his tile, since beside a pier is water, and beside a part of a palisade often the next one
            var way = site - from;
            bool isLeft = way.X < 0;
            return (from + way * Closer - new Vector2(way.X == 0 ? Closer : 0, 0), isLeft);
        }
        var area = buildings.GetPlacementArea(type);
        var foot = site + buildings.Get(type).Foot;
        float half = looks.Get(type, level)[0].Construction.Size.x / IGround.ArtPixels / 2, aside = from.X - foot.X;
        bool isRight = aside > 0 || aside == 0 && own < 0.5f;
        // A builder who comes from the side or from behind is shown beside the house, which would hide him
        if (Math.Abs(aside) > area.width / 2f || from.Y > foot.Y + area.height - 1)
        {
            float row = Math.Clamp((from.Y - foot.Y + 1) / (area.height + 1), 0, 1) + (own - 0.5f) * 0.3f;
            float beside = half + Reach - 0.2f + builder.Lane().X / 2;
            return (foot + new Vector2(isRight ? beside : -beside, row - InFront), isRight);
        }
        // The others are shown in front of the house, side by side
        float place = Math.Clamp(Math.Abs(aside) + own - 0.5f, 0.2f, half - 0.2f);
        return (foot + new Vector2(isRight ? place : -place, -InFront - own * InFront), isRight);
    }
}
