/*
 * Simulates and draws a burst of coins in a fixed array, whose first count entries are the live
 * ones. Play appends coins, the frame loop calls Update to move them and drop those that have
 * arrived, and Draw paints what is left.
 */
using Loom.Drawing;
using Loom.Frames;
using Loom.Ui;

namespace Tilewake.Ui.Framework;

/// <summary>Coins that jump out of a place, turn in the air, and fly to where they are counted.</summary>
public sealed class CoinShower : UiNode
{
    const int MostCoins = 200;
    const float Gravity = 2600, Flight = 0.45f, FrameTime = 0.07f;

    struct Coin
    {
        public Vector2 Position, Speed, Start;
        /// <summary>
        /// Both in seconds: once Age reaches Falls, the coin stops falling and flies from Start to
        /// Target.
        /// </summary>
        public float Age, Falls;
    }

    readonly Coin[] coins = new Coin[MostCoins];
    readonly Sprite[] frames;
    readonly IDisposable update;
    readonly Clock clock;
    readonly Random random = new(1);
    int count;

    public CoinShower(Skin skin, FrameLoop loop)
    {
        frames = [.. Enumerable.Range(0, 4).Select(i => skin[$"coin-turning/{i}"])];
        clock = loop.Clock;
        update = loop.Add(FramePhase.Update, Update);
        Anchor = Anchor.Fill;
        BlocksRaycasts = false;
    }

    /// <summary>Where the coins go, in units of the root.</summary>
    public Vector2 Target { get; set; }

    public void Play(Vector2 from, int amount)
    {
        // Coins that no longer fit into the array are left out.
        for (int i = 0; i < amount && count < MostCoins; i++)
        {
            var speed = new Vector2((random.NextSingle() - 0.5f) * 1300, 500 + 800 * random.NextSingle());
            // A negative age delays a coin, so that they start one after the other
            coins[count++] = new()
            {
                Position = from, Speed = speed, Age = -0.5f * i / amount, Falls = 0.45f + 0.35f * random.NextSingle()
            };
        }
    }

    void Update()
    {
        float delta = clock.UnscaledDeltaTime;
        // Runs backwards, because a coin that arrives is replaced by the last one, which has then
        // already been moved in this frame.
        for (int i = count - 1; i >= 0; i--)
        {
            ref var coin = ref coins[i];
            coin.Age += delta;
            if (coin.Age < 0) continue;
            if (coin.Age < coin.Falls)
            {
                coin.Speed.Y -= Gravity * delta;
                coin.Position += coin.Speed * delta;
                coin.Start = coin.Position;
                continue;
            }
            // Squaring t lets the coin start slowly and speed up: with Falls 0.6 and Age 0.825, t
            // is 0.5 and the coin has covered a quarter of the way.
            float t = (coin.Age - coin.Falls) / Flight;
            coin.Position = Vector2.Lerp(coin.Start, Target, t * t);
            if (t >= 1) coin = coins[--count];
        }
    }

    protected override void Draw(UiPainter painter)
    {
        for (int i = 0; i < count; i++)
        {
            ref var coin = ref coins[i];
            if (coin.Age < 0) continue;
            // Adding i keeps neighbouring coins from turning in step: Age 0.15 and i 3 give 5, so
            // frame 1.
            var frame = frames[(int)(coin.Age / FrameTime + i) % frames.Length];
            var size = (Vector2)frame.Size * Art;
            painter.Draw(frame, painter.ToScreen(new(coin.Position - size / 2, size)), Color.white);
        }
    }

    public override void Dispose()
    {
        update.Dispose();
        base.Dispose();
    }
}
