using Tilewake.Outside;

namespace Tilewake.Presentation;

/// <summary>
/// Tells the ground which plant stands on each tile, so that the far view shows woods without a sprite for each tree. No other class asks
/// for it, so the installer has it created before the first plant.
/// </summary>
public sealed class PlantCover : IDisposable
{
    // By the numbers that the shaders of the far view know; tools/Artwork/Ground/FarPlants.cs draws them in this order
    const byte Nothing = 0, Oak = 1, Fir = 2, Autumn = 3, Palm = 4, Cactus = 5, Bush = 6, Straw = 7;

    readonly ITileMapView view;
    readonly Group<GameEntity> plants;

    public PlantCover(GameContext game, ITileMapView view)
    {
        this.view = view;
        plants = game.GetGroup(GameMatcher.AllOf(GameMatcher.Plant, GameMatcher.MapPosition, GameMatcher.Sprite));
        plants.OnEntityAdded += Add;
        plants.OnEntityRemoved += Remove;
    }

    void Add(Group<GameEntity> group, GameEntity plant, int index, IComponent component) =>
        view.SetCover(plant.mapPosition.Value, CoverOf(plant));

    void Remove(Group<GameEntity> group, GameEntity plant, int index, IComponent component) =>
        view.SetCover(component is MapPositionComponent left ? left.Value : plant.mapPosition.Value, Nothing);

    static byte CoverOf(GameEntity plant) => plant.objectType.Value switch
    {
        EObjectType.Tree => TreeOf(plant),
        EObjectType.ChristmasTree => Fir,
        EObjectType.Palm => Palm,
        EObjectType.Cactus => Cactus,
        EObjectType.Bush => Bush,
        EObjectType.Straw => Straw,
        _ => Nothing,                   // fields have a sprite of their own
    };

    static byte TreeOf(GameEntity tree)
    {
        if (tree.sprite.Value is not { } look) return Oak;
        if (look.Name == PlantSprites.AutumnTree) return Autumn;
        return PlantSprites.HasBareTrunk(tree) ? Oak : Fir;
    }

    public void Dispose()
    {
        plants.OnEntityAdded -= Add;
        plants.OnEntityRemoved -= Remove;
    }
}
