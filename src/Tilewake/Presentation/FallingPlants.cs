using Loom.Drawing;
using Loom.Motion;
using Tilewake.Frame;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>
/// Shows how a plant disappears that the simulation removes. Trees crack, topple beside their stump and lose their leaves. Bushes and burnt
/// plants thin out, cut stalks fall, and in water or lava every plant sinks.
/// </summary>
public sealed class FallingPlants(FallingSprites falling, SpriteField sprites, Tweens tweens, WorldParticles particles,
    RemainsSystem remains, PlantSprites looks, Bystanders bystanders, SceneCamera camera, IMap map, ITileLayersService layers,
    ISettlementMaterialService materials, ITimeProvider timeProvider)
{
    const float CrackTime = 0.4f, ThinTime = 0.12f, StalkTime = 0.08f, BounceTime = 0.16f, BounceHeight = 2;
    const float RemainsTime = 45, LeafGravity = 8;
    const int Lean = 4;                     // art pixels that a cracking tree leans, for each tile of its height
    const int Lying = 5, Log = 8, Leaves = 8, StalksLie = 4;

    // Seconds until each picture of a falling tree appears, and until the last one ends. In the sixth one the tree lies, in the ninth only
    // its trunk is left
    static readonly float[] toppling = [CrackTime, 0.51f, 0.59f, 0.66f, 0.72f, 0.77f, 1.17f, 1.29f, 1.41f, 1.8f];

    readonly Sprite[] sparks = particles.Sprites("spark");
    readonly Sprite[][] flakes = particles.Sprites("snowflake").Singles();
    RandomGenerator random = new(13);

    /// <param name="shown">The sprite of the plant as it is shown at the moment.</param>
    public void Add(in FieldSprite shown, GameEntity plant)
    {
        var type = plant.objectType.Value;
        var tile = plant.mapPosition.Value;
        var ground = map.TileTypes.Get(tile);
        // A burning plant has a material. Lightning destroys a plant before it gets one, but there is fire on its tile
        bool isBurnt = plant.hasMaterial || map.Fires.Has(tile);
        bool isSeen = IsSeen(shown) && !falling.IsInBlast(shown.Position);
        if (layers.IsLiquidLayer(ground))
        {
            if (isSeen) falling.Sink(shown);
        }
        else if (!isSeen) LeaveRemains(shown.Position, plant, isBurnt);
        else if (type is EObjectType.Wheat or EObjectType.Straw) Cut(shown);
        else if (isBurnt)
        {
            LeaveRemains(shown.Position, plant, isBurnt);
            ThinOut(shown with { Material = materials.GetFireDefaultMaterial() }, sparks);
        }
        else if (type == EObjectType.Bush) ThinOut(shown, looks.Leaf(plant));
        else Topple(shown, plant, layers.IsSnowLayer(ground));
    }

    bool IsSeen(in FieldSprite plant)
    {
        var foot = plant.Position;
        var top = foot + new Vector2(0, plant.Sprite!.Size.y / IGround.ArtPixels);
        return camera.IsNear && (camera.SeenArea.Contains(foot) || camera.SeenArea.Contains(top));
    }

    void LeaveRemains(Vector2 place, GameEntity plant, bool isBurnt)
    {
        if (!plant.isTree) return;
        // The charred trunk stands one art pixel further north, so that the rest of the burning crown is drawn in front of it
        if (isBurnt) Leave("burnt-tree", place + new Vector2(0, 1 / IGround.ArtPixels), plant.objectType.Value, plant.uid.Value);
        else LeaveStump(place, plant.sprite.Value!, plant.objectType.Value, plant.uid.Value);
    }

    // The stump stands one art pixel further south, so that it is drawn in front of the falling trunk
    void LeaveStump(Vector2 place, Sprite look, EObjectType tree, Uid of) =>
        Leave(look.Name + "/stump", place - new Vector2(0, 1 / IGround.ArtPixels), tree, of);

    // Leaves nothing where such a tree can't stand any more, for example when the ground has become rock
    void Leave(string look, Vector2 place, EObjectType tree, Uid of)
    {
        if (layers.CanExist(tree, map.TileTypes.Get(place.RoundVector2Short()))) remains.Leave(look, place, of, RemainsTime);
    }

    /// <summary>What the falling pictures need of a felled plant, whose entity is destroyed before they end.</summary>
    /// <param name="Side">1 if it falls to the east, -1 to the west.</param>
    /// <param name="Height">In tiles.</param>
    readonly record struct Felled(Uid Uid, EObjectType Type, bool IsTree, bool IsSnowy, Sprite Bare, Sprite[] Leaf, Vector2 Foot, int Side,
        float Height);

    void Topple(in FieldSprite shown, GameEntity plant, bool isSnowy)
    {
        var foot = shown.Position;
        float height = shown.Sprite!.Size.y / IGround.ArtPixels;
        int side = bystanders.SideToFall(foot, height, shown.IsFlipped ? -1 : 1);
        Felled felled = new(plant.uid.Value, plant.objectType.Value, plant.isTree, isSnowy, plant.sprite.Value!, looks.Leaf(plant), foot,
            side, height);
        var pictures = looks.Falling(shown.Sprite);
        float end = toppling[pictures.Length];
        int last = -1;
        falling.Add(shown, id => tweens.Start(end, t =>
        {
            float time = t * end;
            for (; last + 1 < pictures.Length && time >= toppling[last + 1]; last++) Show(id, pictures, last + 1, felled);
            ref var tree = ref sprites[id];
            if (last < 0) tree.Lean = side * (int)(height * Lean * Ease.InQuad.Apply(time / CrackTime));
            else if (last < Log) tree.Offset = Bounce(time - toppling[Lying]);
            else tree.Sunk = (int)(pictures[Log].Size.y * Ease.InQuad.Apply((time - toppling[Log]) / (end - toppling[Log])));
        }).SetEase(Ease.Linear));
    }

    void Show(int id, Sprite[] pictures, int now, in Felled felled)
    {
        ref var tree = ref sprites[id];
        tree.Sprite = pictures[now];
        tree.IsFlipped = felled.Side < 0;
        tree.Lean = 0;
        // No shadow in the last two pictures, which show a few leaves and the bare trunk
        tree.Shadow = now <= Lying + 1 ? Shadow.Lying : Shadow.None;
        if (now == 0 && felled.IsTree) LeaveStump(felled.Foot, felled.Bare, felled.Type, felled.Uid);
        if (now == 0 && felled.IsSnowy) ThrowLeaves(felled.Foot, felled.Height, felled.Leaf, isSnowy: true);
        float reach = felled.Side * felled.Height;
        if (now == Lying) falling.RaiseDust(felled.Foot, reach);
        // All plants lose leaves when they begin to thin out on the ground, trees also when they hit the ground
        if (now == Lying && felled.IsTree || now == Lying + 1)
            ThrowLeaves(felled.Foot + new Vector2(reach * 2 / 3, 0), 0.8f, felled.Leaf, felled.IsSnowy);
    }

    // How many art pixels a trunk jumps up, so many seconds after it has hit the ground. Before that, the number of seconds is negative
    static Vector2 Bounce(float since) =>
        new(0, MathF.Round(BounceHeight * MathF.Sin(MathF.PI * Math.Clamp(since / BounceTime, 0, 1))));

    void ThinOut(in FieldSprite shown, Sprite[] leaf)
    {
        Sprite[] frames = [shown.Sprite!, .. looks.Thinning(shown.Sprite!)];
        ThrowLeaves(shown.Position, shown.Sprite!.Size.y / IGround.ArtPixels, leaf);
        falling.Add(shown, id =>
        {
            float end = Play(id, frames, ThinTime);
            return tweens.Shake(Vector2.Zero, 1, end, offset => sprites[id].Offset = offset with { Y = 0 });
        });
    }

    void Cut(in FieldSprite shown)
    {
        var frames = looks.Falling(shown.Sprite!);
        falling.Add(shown, id => tweens.Wait(Play(id, [.. frames, .. Enumerable.Repeat(frames[^1], StalksLie)], StalkTime)));
    }

    // Plays the pictures once, and returns how many seconds they last. The sprite must be removed then, or they would begin again
    float Play(int id, Sprite[] frames, float frameTime)
    {
        ref var sprite = ref sprites[id];
        sprite.Frames = frames;
        sprite.FrameTime = frameTime;
        sprite.Started = timeProvider.Time;
        sprite.Shadow = Shadow.None;
        return (frames.Length - 0.5f) * frameTime;
    }

    // Leaves fly up, and vanish when they reach the ground
    void ThrowLeaves(Vector2 foot, float height, Sprite[] leaf, bool isSnowy = false)
    {
        for (int i = 0; i < Leaves; i++)
        {
            var look = isSnowy && i % 4 > 0 ? flakes[i % flakes.Length] : leaf;
            float from = random.Between(0.2f, 1) * height, up = random.Between(0.5f, 2.5f);
            float life = (up + MathF.Sqrt(up * up + 2 * LeafGravity * from)) / LeafGravity;
            var place = foot + new Vector2(random.Between(-0.6f, 0.6f), from - random.Between(0, 0.4f));
            particles.Add(new(look, place, new(random.Between(-1, 1), up), timeProvider.Time, life, -LeafGravity));
        }
    }
}
