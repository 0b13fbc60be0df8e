/*
 * Turns what the camera shows into the volumes of looping voices. After each frame's Late phase
 * calls Update, Look samples the screen at most once per Pause and fills the tile counts; Play
 * then reads them to start, adjust or stop the voice of each ambience row. The voice at an index
 * belongs to the row at the same index. Single calls of units run on a timer of their own and go
 * through the world's audio engine.
 */
using Loom.Audio;
using Loom.Frames;
using R3;
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>
/// Plays the loops of the ground that the camera shows: sea, birds in woods, crickets in grass, wind on hills and high above, fire. Now and
/// then one of the units in the picture calls.
/// </summary>
public sealed class MapAmbience(IHost host, Sounds sounds, ISceneCamera camera, IAudioSettingDatabase settings,
    IMap map, GameContext game, IWorldAudioEngine world, FrameLoop loop, Lazy<IBootstrap> bootstrap)
    : IInitializable, IResetable, IDisposable
{
    const int Columns = 24, Rows = 14;
    const float Pause = 0.25f, Silent = 0.01f, ShortestCall = 2.5f, LongestCall = 8, FarthestCall = 30;

    readonly IVoice?[] voices = new IVoice?[settings.Ambience.Count];
    readonly int[] seen = new int[Enum.GetValues<ETileType>().Length];
    readonly Group<GameEntity> living = game.GetGroup(GameMatcher.AllOf(GameMatcher.Unit, GameMatcher.ObjectType,
        GameMatcher.Position).NoneOf(GameMatcher.Dead, GameMatcher.Destroyed));
    IDisposable hook = Disposable.Empty;
    double nextLook, nextCall = LongestCall;
    int burning;

    public void Initialize() => hook = loop.Add(FramePhase.Late, Update);

    public void Reset()
    {
        // Zero makes the next look due at once. The voices are left alone here, and that look
        // adjusts them to the new ground.
        nextLook = 0;
        nextCall = LongestCall;
    }

    void Update()
    {
        // Until the next world has started, the sounds of the last one go on
        if (!bootstrap.Value.HasStarted) return;
        // No sound while the game is paused
        if (loop.Clock.TimeScale == 0)
        {
            // The loops keep their voices at volume 0; the first look after the pause gives them
            // their volume back.
            foreach (var voice in voices)
                if (voice is not null) voice.Volume = 0;
            return;
        }
        double now = loop.Clock.Time;
        if (now >= nextLook)
        {
            nextLook = now + Pause;
            Look();
            for (int i = 0; i < voices.Length; i++) Play(settings.Ambience[i], ref voices[i]);
        }
        if (now < nextCall) return;
        nextCall = now + sounds.Between(ShortestCall, LongestCall);
        if (camera.Size < FarthestCall) Call();
    }

    void Look()
    {
        Array.Clear(seen);
        burning = 0;
        for (int i = 0; i < Columns * Rows; i++)
        {
            // Samples the middle of each cell of a 24 by 14 grid laid over the screen, so the cost
            // stays at 336 points however many tiles are in view.
            var place = new Vector2((i % Columns + 0.5f) / Columns, (i / Columns + 0.5f) / Rows) * (Vector2)host.ScreenSize;
            var tile = camera.ScreenToWorldPoint(place).RoundVector2Short();
            // Points beyond the map count for no ground but stay in the divisor of Play, so loops
            // get quieter at the map's edge.
            if (!map.RectPoints.Contains(tile)) continue;
            seen[(int)map.TileTypes.Get(tile)]++;
            if (map.Fires.Has(tile)) burning++;
        }
    }

    void Play(AmbienceVo bed, ref IVoice? voice)
    {
        float count = bed.Burning ? burning : 0;
        foreach (var tile in bed.Tiles) count += seen[(int)tile];
        // With Full at 0.5, 168 of the 336 points give 1, and 42 give 0.25, which the square root
        // below lifts to 0.5. The height part rises from 0 at camera size 30 to 1 at 90.
        float near = Math.Min(1, count / (Columns * Rows * bed.Full)),
            height = Math.Clamp((camera.Size - FarthestCall) / 60, 0, 1);
        float volume = MathF.Sqrt(near) * settings.GetVolumeByZoom(camera.Size) + bed.High * height;
        if (volume < Silent)
        {
            voice?.Stop();
            voice = null;
        }
        else if (sounds.Pack(bed.Pack) is { } pack && (voice is not null || sounds.Draw(pack) is not null))
        {
            // A loop that already plays keeps its voice and clip; a new one starts at 0 and gets
            // its volume right after.
            voice ??= host.Speaker.Play(sounds.Draw(pack)!, 0, loop: true);
            voice.Volume = volume * pack.Volume;
        }
    }

    void Call()
    {
        GameEntity? caller = null;
        int near = 0;
        foreach (var entity in living)
        {
            var place = camera.WorldToScreenPoint(entity.position.Value);
            if (place.X < 0 || place.Y < 0 || place.X > host.ScreenSize.x || place.Y > host.ScreenSize.y) continue;
            // Reservoir sampling: each unit in the picture has the same chance to be the caller
            if (sounds.Between(0, ++near) < 1) caller = entity;
        }
        if (caller is not null) world.Play(caller.objectType.Value.ToString(), caller.position.Value);
    }

    public void Dispose()
    {
        hook.Dispose();
        foreach (var voice in voices) voice?.Stop();
    }
}
