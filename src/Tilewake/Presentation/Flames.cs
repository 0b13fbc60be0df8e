using Loom.Drawing;
using Tilewake.Frame;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>
/// Draws flames on burning ground and on burning houses, trees and units. They are computed anew from the state of the world for each
/// picture, so nothing has to remove them.
/// </summary>
public sealed class Flames(IMap map, EffectContext effects, GameContext game, IBuildingParametersDatabase buildings, SpriteField sprites,
    TileTraces traces, Assets assets, ITimeProvider timeProvider, ITileFireDistributionSettingsDatabase settings)
{
    const float FlameSeconds = 0.1f, LickSeconds = 1.3f;
    const int FlameWidth = 11, FarSpacing = 4, TonguesOnFront = 3, HotFire = 25, Fresh = 12, PlantPixelsPerFlame = 190;

    // Flames come out of ground that glows: none below the first value, only small ones below the second
    const int LeastGlow = 50, FullGlow = 100;

    // The size of a flame over its life: it grows, flickers and shrinks, and then another one starts beside it
    static readonly byte[] growth = [0, 1, 2, 2, 2, 1, 2, 2, 1, 0];

    readonly Sprite[][] sizes = [assets.World.Variants("fire-small"), assets.World.Variants("fire"), assets.World.Variants("fire-tall")];
    readonly Sprite[] far = assets.Far.Variants("fire");

    /// <summary>Adds the flames for the next picture only.</summary>
    /// <param name="seen">The tiles in that picture.</param>
    public void Add(RectPoints seen)
    {
        int frame = (int)(timeProvider.Time / FlameSeconds);
        if (map.Fires.GetGroupCollection().Count > 0)
            foreach (var tile in seen)
                if (map.Fires.Get(tile) > 0) AddToTile(tile, frame);
        foreach (var fire in effects.PeekEntitiesWithEffectType(EEffectType.Burning))
        {
            if (!fire.IsRunning()) continue;
            var owner = game.GetEntityWithUid(fire.owner.Uid);
            if (owner is { hasMapPosition: true, isInstantiated: true } && seen.Contains(owner.mapPosition.Value)) AddToThing(owner, frame);
        }
    }

    /// <summary>In the far view only some of the burning tiles get a flame.</summary>
    public void AddFar(Rect seen)
    {
        int frame = (int)(timeProvider.Time / FlameSeconds / 2);
        foreach (var tile in map.Fires.GetGroupCollection())
            if ((tile.x * 3 + tile.y * 5) % FarSpacing == 0 && seen.Contains(tile) && traces.Glow(tile) >= LeastGlow)
                sprites.AddOnce(tile, null, far: far[(frame + tile.x) % far.Length]);
    }

    // Flames are tall at the front of the fire, but not yet on a tile that has just begun to burn, and low behind the front
    void AddToTile(Vector2Short tile, int frame)
    {
        int glow = traces.Glow(tile);
        if (glow < LeastGlow) return;
        float heat = map.Fires.Get(tile) * settings.Get(map.TileTypes.Get(tile)).FireHeatCoeff;
        bool isFront = IsFront(tile), isFresh = map.Burnts.Get(tile) < Fresh;
        uint own = tile.Chance();
        for (int i = 0; i < (isFront ? TonguesOnFront : 1); i++)
        {
            var (chance, size) = Lick(own, i);
            size = Math.Min(size, isFresh ? 1 : 2);
            if (!isFront)
            {
                if (chance / 64 % 100 > heat) continue;
                size = Math.Min(size, heat < HotFire ? 0 : 1);
            }
            var look = sizes[glow < FullGlow ? 0 : size];
            var place = new Vector2(chance % 16 / 16f - 0.5f, chance / 16 % 13 / 13f - 0.4f);
            sprites.AddOnce(tile + place, look[(frame + chance) % look.Length]);
        }
    }

    // How large a flame is at the moment, and a random number for its place, another one for each new flame
    (uint Chance, int Size) Lick(uint own, int i)
    {
        float age = timeProvider.Time / LickSeconds + own % 97 / 97f + i * 0.37f;
        return (RandomGenerator.FromIndex(own + (uint)i, (uint)age).Next(1 << 20), growth[(int)((age - MathF.Floor(age)) * growth.Length)]);
    }

    bool IsFront(Vector2Short tile)
    {
        foreach (var direction in ConstantValues.DistributionDirections)
        {
            var next = tile + direction;
            if (map.RectPoints.Contains(next) && !map.Fires.Has(next) && !map.Burnts.Has(next)) return true;
        }
        return false;
    }

    void AddToThing(GameEntity owner, int frame)
    {
        var random = owner.Chance(EOwnChance.Flames);
        if (owner.isUnit)
        {
            // The flames are behind the unit, so that it stays visible
            var behind = UnitView.PlaceOf(owner) + new Vector2(0, 0.05f);
            var look = sizes[1];
            uint own = random.Next((uint)look.Length);
            sprites.AddOnce(behind, look[(frame + own) % look.Length], new(-4, 1));
            sprites.AddOnce(behind, look[(frame + own + 2) % look.Length], new(3, 3));
            return;
        }
        if (!owner.hasSprite || owner.sprite.Value is not { } picture) return;
        var foot = owner.position.Value - new Vector2(0, 0.05f);
        if (owner.isBuilding) AddToBuilding(foot + buildings.Get(owner.objectType.Value).Foot, picture.Size, random, frame);
        else AddToPlant(foot + PlantSprites.Place(owner), picture.Size, PlantSprites.HasBareTrunk(owner), owner.uid.Value, frame);
    }

    // Flames burn in the crown of a tree, but not on its bare trunk. Plants without one burn all over
    void AddToPlant(Vector2 foot, Vector2Int size, bool hasTrunk, Uid plant, int frame)
    {
        uint own = (uint)(int)plant;
        int count = 1 + size.x * size.y / PlantPixelsPerFlame;
        float lowest = hasTrunk ? 0.3f : 0;
        for (int i = 0; i < count; i++)
        {
            var (chance, tall) = Lick(own * 7, i);
            float up = float.Lerp(lowest, 0.65f, (i + chance % 16 / 16f) / count), aside = chance / 16 % 17 / 8f - 1;
            var look = sizes[size.y < FlameWidth ? Math.Min(tall, 1) : tall];
            // Towards the top the plant gets narrower
            sprites.AddOnce(foot, look[(frame + chance) % look.Length], new(aside * size.x * 0.36f * (1 - up), up * size.y));
        }
    }

    // Flames burn in rows over the whole picture of the building
    void AddToBuilding(Vector2 foot, Vector2Int size, RandomGenerator random, int frame)
    {
        var (width, height) = size;
        for (int y = 1; y < height * 0.7f; y += FlameWidth)
            for (int x = FlameWidth / 2; x < width; x += FlameWidth)
            {
                uint chance = random.Next(256);
                // Fewer flames towards the top
                if (chance > 190 - 150 * y / height) continue;
                var look = sizes[chance % 3];
                sprites.AddOnce(foot, look[(frame + chance) % look.Length], new(x - width / 2 + chance % 5 - 2, y + chance % 7));
            }
    }
}
