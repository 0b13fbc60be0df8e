using Loom.Drawing;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>Trees and roofs carry snow as long as the ground under them does.</summary>
public sealed class SnowCover(Assets assets, IMap map, ITileLayersService layers)
{
    /// <summary>How the names of sprites with snow end.</summary>
    public const string Suffix = "/snow";

    /// <param name="bare">The sprite of the thing without snow.</param>
    public Sprite? Of(GameEntity thing, Sprite? bare)
    {
        if (bare is null || !thing.hasMapPosition || !layers.IsSnowLayer(map.TileTypes.Get(thing.mapPosition.Value))) return bare;
        string name = bare.Name + Suffix;
        return assets.World.Has(name) ? assets.World[name] : bare;
    }
}

/// <summary>When snow falls or melts on a tile, the sprite of the thing on it is updated.</summary>
public sealed class SnowCoverSystem(IMap map, GameContext game, ITileLayersService layers) : IExecuteSystem
{
    public void Execute()
    {
        var changed = map.TileTypes.Replaced;
        foreach (var tile in changed.Keys)
        {
            var (last, next) = changed[tile];
            if (layers.IsSnowLayer(last) != layers.IsSnowLayer(next)
                && game.GetEntityWithUid(map.PlacedOnTile.Get(tile)) is { hasSprite: true, hasMapPosition: true, isDestroyed: false } thing
                && thing.mapPosition.Value == tile) thing.ReplaceSprite(thing.sprite.Value);
        }
    }
}
