using Loom.Drawing;
using Loom.Motion;
using Loom.Ui;
using Tilewake.Outside;

namespace Tilewake.Presentation;

/// <summary>Signs that hang over a point of the world for a moment. They have the same size on the screen at any zoom.</summary>
public sealed class WorldSigns(Tweens tweens)
{
    sealed class ShownSign
    {
        public required Sprite Sprite;
        public Vector2 Position;
        public float Age;
    }

    readonly List<ShownSign> signs = [];

    public void Show(Sprite sprite, Vector2 position, float seconds)
    {
        var sign = new ShownSign { Sprite = sprite, Position = position };
        signs.Add(sign);
        tweens.Start(seconds, t => sign.Age = t).SetEase(Ease.Linear).OnComplete(() => signs.Remove(sign));
    }

    public void Draw(ICanvas canvas, Func<Vector2, Vector2> toScreen)
    {
        int step = Math.Max(2, canvas.Size.y / 360);
        foreach (var sign in signs)
        {
            // Pops up, then fades
            float rise = Math.Min(1, sign.Age * 8), alpha = Math.Clamp((1 - sign.Age) * 3, 0, 1);
            var center = toScreen(sign.Position) + new Vector2(0, 6 * step * rise);
            var size = (Vector2)sign.Sprite.Size * step;
            canvas.Draw(sign.Sprite, new(MathF.Round(center.X - size.X / 2), MathF.Round(center.Y - size.Y / 2), size.X, size.Y),
                Color.white.WithAlpha(alpha));
        }
    }
}

/// <summary>Shows the sign that a tool can't be used here.</summary>
public sealed class ProhibitedParticleStrategy(WorldSigns signs, Skin skin, IMainAudioEngine audio) : IUseParticleStrategy
{
    public EParticleEffectType ParticleType => EParticleEffectType.Prohibited;

    public void Play(Vector2 position)
    {
        signs.Show(skin["prohibited"], position, 0.8f);
        audio.Event(AudioEvent.OneShot(AudioPack.ERROR));
    }

    public void Stop(Vector2 position) { }
}
