using Loom.Audio;
using Serilog;
using Tilewake.Frame;
using Tilewake.Living;

namespace Tilewake.Presentation;

/// <param name="Density">How much of the last sound must be over before the world may play the pack again; above 1 leaves a pause.</param>
/// <param name="Clips">Files of assets/sounds without their ending; one of them is chosen at random each time.</param>
/// <param name="Volume">All clips are normalised to the same loudness; this is how loud they are in the game.</param>
/// <param name="Blast">The more sounds of such packs are playing, the quieter the next one begins.</param>
/// <param name="Rests">For work that goes on all day: the world plays the pack for a few seconds, and then not for a while.</param>
public sealed record SoundPackVo(string Name, string[] Clips, float Density = 0.3f, float Volume = 1, bool Blast = false,
    bool Rests = false);

/// <summary>The volume of the world at one distance of the camera.</summary>
public readonly record struct ZoomVolume(float Zoom, float Volume);

/// <summary>A loop that belongs to some kinds of ground; the more of the picture they fill, the louder it is.</summary>
/// <param name="Full">The part of the picture at which the loop reaches its full volume.</param>
/// <param name="High">The volume that a high camera adds, whatever ground lies below.</param>
/// <param name="Burning">Whether burning tiles count too.</param>
public sealed record AmbienceVo(string Pack, ETileType[] Tiles, float Full, float High = 0, bool Burning = false);

public interface IAudioPacksDatabase
{
    SoundPackVo? Get(string packName);
}

public interface IAudioSettingDatabase
{
    float DefaultMasterVolume { get; }
    IReadOnlyList<AmbienceVo> Ambience { get; }
    float GetVolumeByZoom(float zoom);

    /// <summary>The sound pack for the attacks of this type of unit.</summary>
    string GetAttack(EObjectType type);
}

/// <param name="Attacks">Sound packs of the units that have an attack sound of their own instead of the usual hit.</param>
public sealed record AudioTable(float DefaultMasterVolume, ZoomVolume[] ZoomVolumes, AmbienceVo[] Ambience,
    Dictionary<EObjectType, string> Attacks, SoundPackVo[] SoundPacks)
    : IAudioPacksDatabase, IAudioSettingDatabase, ITable
{
    const string Hit = "Hit";

    readonly Dictionary<string, SoundPackVo> packs = SoundPacks.DistinctBy(p => p.Name).ToDictionary(p => p.Name);

    IReadOnlyList<AmbienceVo> IAudioSettingDatabase.Ambience => Ambience;
    public string GetAttack(EObjectType type) => Attacks.GetValueOrDefault(type, Hit);
    public SoundPackVo? Get(string packName) => packs.GetValueOrDefault(packName);

    public float GetVolumeByZoom(float zoom)
    {
        if (zoom <= ZoomVolumes[0].Zoom) return ZoomVolumes[0].Volume;
        for (int i = 1; i < ZoomVolumes.Length; i++)
        {
            var from = ZoomVolumes[i - 1];
            var to = ZoomVolumes[i];
            if (zoom <= to.Zoom) return from.Volume + (to.Volume - from.Volume) * (zoom - from.Zoom) / (to.Zoom - from.Zoom);
        }
        return ZoomVolumes[^1].Volume;
    }

    public void Check(TableCheck check)
    {
        check.That(ZoomVolumes.Length > 0 && ZoomVolumes.Zip(ZoomVolumes.Skip(1)).All(p => p.First.Zoom < p.Second.Zoom),
            "zoomVolumes", "needs at least one row, and the rows must be sorted by rising zoom");
        // A clip whose file is missing is silence, so only AssetTests looks for the files
        foreach (var pack in SoundPacks) check.That(pack.Clips.Length > 0, $"soundPacks: {pack.Name}", "needs at least one clip");
        // Each type of unit has a pack named after it
        foreach (string pack in Attacks.Values.Concat(Ambience.Select(a => a.Pack)).Append(Hit)
            .Concat(check.Objects.GetUnits().Select(unit => unit.ToString())).Distinct())
            check.That(Get(pack) is not null, "soundPacks", $"there is none named {pack}: add a row with its clips");
        foreach (var soldier in check.Other<CombatTable>()?.Soldiers ?? [])
            check.That(Attacks.ContainsKey(soldier), "attacks", $"there is none for the weapon of {soldier}: add its pack");
        foreach (var bed in Ambience) check.That(bed.Full > 0, $"ambience: {bed.Pack}", "full must be greater than 0");
    }
}

/// <summary>The sounds by their pack. A missing pack or clip stays silent and is logged once.</summary>
public sealed class Sounds(IAudioPacksDatabase packs, Assets assets)
{
    // Sounds have random numbers of their own: those of the simulation must not depend on what is played
    readonly Random random = new();

    readonly Dictionary<string, Clip?> clips = [];
    readonly HashSet<string> missing = [];

    public SoundPackVo? Pack(string name)
    {
        var pack = packs.Get(name);
        if (pack is null && missing.Add(name)) Log.Information("[AudioPacksDatabase] No sound pack with name {Name}", name);
        return pack;
    }

    public float Between(float from, float to) => from + (to - from) * random.NextSingle();

    public Clip? Draw(SoundPackVo pack)
    {
        string name = pack.Clips.Length == 1 ? pack.Clips[0] : pack.Clips[random.Next(pack.Clips.Length)];
        if (clips.TryGetValue(name, out var clip)) return clip;
        string file = assets.Path("sounds", name + ".qoa");
        if (File.Exists(file)) clip = new Clip(name, file);
        else Log.Information("[Sounds] No audio clip: {Name}", name);
        clips.Add(name, clip);
        return clip;
    }
}
