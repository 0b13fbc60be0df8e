namespace Tilewake.Presentation;

/// <summary>
/// Finds the units that are shown around a falling tree, mostly its woodcutters. The tree falls away from them, and those that it would hit
/// all the same step out of its way.
/// </summary>
public sealed class Bystanders(GameContext game)
{
    const float Crown = 0.9f;               // half the width of a fallen crown, in tiles
    const float Nearest = 0.3f;             // in tiles; without it a unit right beside the tree would outweigh all others

    readonly Group<GameEntity> units = game.GetGroup(GameMatcher.AllOf(GameMatcher.Unit, GameMatcher.Link)
        .NoneOf(GameMatcher.Dead, GameMatcher.Destroyed));
    readonly List<UnitView> near = [];

    /// <param name="foot">Where the tree stands.</param>
    /// <param name="height">In tiles.</param>
    /// <param name="otherwise">The side to which it falls if no unit is there.</param>
    /// <returns>1 if it falls to the east, -1 to the west.</returns>
    public int SideToFall(Vector2 foot, float height, int otherwise)
    {
        near.Clear();
        foreach (var unit in units)
            if (unit.link.Value is UnitView view && Math.Abs(view.Place.X - foot.X) < height && Math.Abs(view.Place.Y - foot.Y) < Crown)
                near.Add(view);
        float danger = 0;                   // that of a fall to the east, less that of a fall to the west
        foreach (var view in near)
        {
            float aside = view.Place.X - foot.X;
            danger += Math.Sign(aside) / (Nearest + Math.Abs(aside));
        }
        int side = danger == 0 ? otherwise : -Math.Sign(danger);
        foreach (var view in near)
            if ((view.Place.X - foot.X) * side > 0) view.MakeWay(foot.Y - Crown);
        return side;
    }
}
