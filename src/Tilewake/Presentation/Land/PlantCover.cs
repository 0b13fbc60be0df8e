using Loom.Drawing;
using Tilewake.Living;
using Tilewake.Outside;

namespace Tilewake.Presentation;

/// <summary>
/// Tells the ground which plant stands on each tile, so that the far view shows woods without a sprite for each tree. No other class needs
/// this one, so the installer creates it (AutoActivate), before there are plants.
/// </summary>
public sealed class PlantCover : IDisposable
{
    const byte Nothing = 0;

    // What the far view shows for each sprite of the near view
    readonly Dictionary<Sprite, byte> covers = [];
    readonly ITileMapView view;
    readonly Group<GameEntity> plants;

    public PlantCover(GameContext game, ITileMapView view, IFarPlantsDatabase table, Assets assets)
    {
        this.view = view;
        for (int i = 0; i < table.Far.Length; i++)
            foreach (var look in table.Far[i].Looks.SelectMany(assets.Looks)) covers[look] = (byte)(i + 1);
        plants = game.GetGroup(GameMatcher.AllOf(GameMatcher.Plant, GameMatcher.MapPosition, GameMatcher.Sprite));
        plants.OnEntityAdded += Add;
        plants.OnEntityRemoved += Remove;
    }

    void Add(Group<GameEntity> group, GameEntity plant, int index, IComponent component) =>
        view.SetCover(plant.mapPosition.Value, CoverOf(plant));

    void Remove(Group<GameEntity> group, GameEntity plant, int index, IComponent component) =>
        view.SetCover(component is MapPositionComponent left ? left.Value : plant.mapPosition.Value, Nothing);

    byte CoverOf(GameEntity plant) => plant.sprite.Value is { } look ? covers.GetValueOrDefault(look, Nothing) : Nothing;

    public void Dispose()
    {
        plants.OnEntityAdded -= Add;
        plants.OnEntityRemoved -= Remove;
    }
}
