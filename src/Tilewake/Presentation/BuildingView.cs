using Loom.Drawing;
using Loom.Motion;
using Tilewake.Outside;
using Tilewake.Settlements;

namespace Tilewake.Presentation;

/// <summary>Shows a building from the start of its construction until it is destroyed.</summary>
public sealed class BuildingView(SpriteField sprites, Tweens tweens, IBuildingParametersDatabase parameters, Assets assets,
    IParticleEffectService particles, BuildingDust dust, FallingHouses falling, SnowCover snow, GameContext game)
    : StaticObjectView(sprites)
{
    const float RiseTime = 0.6f, SiteTime = 0.5f, JoltTime = 0.2f;

    Sprite? bare;

    protected override int Add(GameEntity building)
    {
        var row = parameters.Get(building.objectType.Value);
        bare = building.hasSprite ? building.sprite.Value : null;
        var look = snow.Of(building, bare);
        bool hasShadow = !row.IsTileCover && !row.IsRock;
        int id = Sprites.Add(building.position.Value + row.Foot, look, hasShadow ? Shadow.Strip : Shadow.None, FarOf(building),
            assets.Sizes(look));
        // Fish places move with the water. Piers cover their tile, too, but are shown by BuildingTileViews
        if (row.IsTileCover)
        {
            Sprites[id].Frames = assets.World.Variants(row.Look + "/0");
            Sprites[id].FrameTime = 0.35f;
            // Boats and swimmers up to one tile farther north are drawn over the fish, as people are over a pier
            Sprites[id].Depth = (int)IGround.ArtPixels;
        }
        return id;
    }

    protected override void Listen(GameEntity building)
    {
        base.Listen(building);
        if (!IsNewSite(building)) return;
        MakeRoom(building);
        RaiseSite();
    }

    // The scaffold grows out of the ground
    void RaiseSite()
    {
        Shown.Sunk = Shown.Sprite!.Size.y;
        Animation = tweens.Start(SiteTime, t => Shown.Sunk = (int)(Shown.Sprite!.Size.y * (1 - t))).SetEase(Ease.OutQuad);
    }

    // Whether nobody has worked on the building yet
    bool IsNewSite(GameEntity building)
    {
        if (building is not { hasProgress: true, isTileCover: false } || Shown.Sprite is null) return false;
        int work = parameters.GetBuildingLevel(building.objectType.Value, building.level.Index).BuildingConstructionWork;
        return building.progress.Value > 0 && building.progress.Value == work;
    }

    // In the simulation villagers may stand where a house is begun. Those that are idle are shown in front of it
    void MakeRoom(GameEntity site)
    {
        if (!site.hasSettlement) return;
        var area = RectPoints.Moved(parameters.GetPlacementArea(site.objectType.Value), site.mapPosition.Value);
        foreach (var villager in game.GetEntitiesWithSettlement(site.settlement.Uid))
            if (villager is { hasPosition: true, hasLink: true, link.Value: UnitView view }
                && area.Contains(villager.position.Value.RoundVector2Short())) view.MakeRoom(site);
    }

    Sprite? FarOf(GameEntity building)
    {
        string look = parameters.Get(building.objectType.Value).Look, stamp = $"{look}/{(building.hasLevel ? building.level.Index : 0)}";
        if (!assets.Far.Has(stamp)) stamp = look + "/0";
        if (building.IsTurned() && assets.Far.Has(look + "/turned/0")) stamp = look + "/turned/0";
        return assets.Far.Has(stamp) ? assets.Far[stamp] : null;
    }

    /// <summary>Each new stage of construction raises dust, and a finished building bounces.</summary>
    public override void OnSprite(GameEntity entity, Sprite? value)
    {
        var look = snow.Of(entity, value);
        if (Shown.Sprite == look) return;
        var before = Shown.Sprite;
        Shown.Sprite = look;
        SetFar(FarOf(entity), assets.Sizes(look));
        bool isNewStage = bare != value;
        bare = value;
        bool isBegun = isNewStage && before is not null && !entity.IsProgressComplete();
        if (!isNewStage || Animation.IsAlive && !isBegun) return;
        particles.Play(EParticleEffectType.Dust, Shown.Position + new Vector2(0, 0.2f));
        if (isBegun) Rebuild(before!);
        else Animation = tweens.To(0.85f, 1, 0.35f, scale => Shown.Scale = scale).SetEase(Ease.OutBack);
    }

    // The scaffold for the next house rises in front of the old one, so that the ground is never bare
    void Rebuild(Sprite house)
    {
        Animation.Kill();
        Shown.Offset = default;
        Shown.Lean = 0;
        Shown.Scale = 1;
        falling.Sink(Shown with { Sprite = house });
        RaiseSite();
    }

    public override void OnCurrentAnimation(GameEntity entity, string value)
    {
        if (value == AnimationKeys.APPEAR) Rise();
        if (value != AnimationKeys.DESTROY_ANIMATION) return;
        Animation.Kill();
        if (bare is not { } house || entity.isTileCover)
        {
            Animation = tweens.To(1, 0, ConstantValues.Animations.DESTROY_ANIMATION_TIME, scale => Shown.Scale = scale)
                .SetEase(Ease.InBack);
            return;
        }
        falling.Add(Shown, house, entity.uid.Value);
        Shown.Scale = 0;
    }

    /// <summary>A blow of a hammer shakes the scaffold a little.</summary>
    public void Jolt()
    {
        if (!Animation.IsAlive) Animation = tweens.Punch(Vector2.UnitX, JoltTime, offset => Shown.Offset = offset);
    }

    /// <summary>Shakes the building during an earthquake.</summary>
    public void Tremble(float delay, float seconds)
    {
        if (Animation.IsAlive || bare is null) return;
        Animation = tweens.Start(seconds, t => Shown.Lean = (int)MathF.Round(2.4f * (1 - t) * MathF.Sin(t * seconds * 5 * MathF.Tau)))
            .SetEase(Ease.Linear).SetDelay(delay);
    }

    // Lifts the building out of the ground, with dust and clods in front of it
    void Rise()
    {
        Animation.Kill();
        var size = Shown.Sprite!.Size;
        int step = 0;
        Animation = tweens.Start(RiseTime, t =>
        {
            Shown.Sunk = (int)(size.y * (1 - t));
            Shown.Offset = new(t < 1 ? step++ % 3 - 1 : 0, 0);
            dust.Rise(Shown.Position, (Vector2)size / IGround.ArtPixels, t);
        }).SetEase(Ease.OutQuad);
    }
}
