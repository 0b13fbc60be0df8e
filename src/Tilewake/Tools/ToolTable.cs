using System.Text.Json.Serialization;
using Tilewake.Frame;
using Tilewake.Presentation;

namespace Tilewake.Tools;

/// <param name="UseBrush">Whether the tool paints with the current brush; in draw mode it then works as long as a finger is down.</param>
/// <param name="Interruption">The least time between two uses within one press, in seconds.</param>
/// <param name="Chances">For each brush size, the share of the brush's tiles that one use works on.</param>
/// <param name="Shake">How the camera shakes.</param>
/// <param name="Radius">Radius of the explosion in tiles.</param>
/// <param name="Sound">The sound pack that each use plays.</param>
public sealed record ToolVo(EToolType Type, bool UseBrush = false, float Interruption = 0, float[]? Chances = null,
    ToolShakingVo? Shake = null, int Radius = 0, string? Sound = null)
{
    /// <summary>The touch states on which the tool is used.</summary>
    [JsonIgnore]
    public ETouchState ExecutionEvent =>
        UseBrush ? ETouchState.Begin | ETouchState.Drag | ETouchState.End | ETouchState.Update : ETouchState.End;

    /// <summary>The touch state on which the use ends.</summary>
    [JsonIgnore] public ETouchState StopEvent => ETouchState.End;
}

/// <param name="Amplitude">In tiles.</param>
public sealed record ToolShakingVo(float Amplitude, float Duration, int Vibration);

public sealed record ToolCategoryVo(EToolCategory Category, ToolVo[] Tools);

public enum ELockType { None = 0, Technology = 3 }

/// <param name="EraType">The era whose technology unlocks the tool.</param>
public sealed record UnlockToolSetting(EToolType ToolType, ELockType LockType, EEraType EraType);

public interface IToolsDatabase
{
    ToolCategoryVo[] ToolCategories { get; }
    ToolVo GetTool(EToolType tool);
    ToolCategoryVo GetCategory(EToolCategory category);
    EToolCategory GetToolCategory(EToolType tool);
}

/// <summary>How often a tool works while a press lasts, and on how many tiles of the brush.</summary>
public interface IParticleToolSettingsDatabase
{
    float GetInterruption(EToolType tool);

    /// <param name="size">The size of the brush.</param>
    float GetChance(EToolType tool, int size);
}

public interface IToolShakingDatabase
{
    ToolShakingVo GetToolShaking(EToolType tool);
}

public interface IExplosionToolSettingsDatabase
{
    /// <summary>Radius of the explosion in tiles.</summary>
    int GetRadius(EToolType tool);
}

public interface IMeteoriteDatabase
{
    /// <summary>How many tiles above its target the meteorite starts.</summary>
    float Height { get; }

    /// <summary>How far its flight is tilted, in radians.</summary>
    float MeteoriteAngle { get; }
    int ExplosionRadius { get; }

    /// <summary>Duration of the flight in seconds.</summary>
    float Time { get; }
}

public interface ILaserRayDatabase
{
    /// <summary>How many tiles above the ground the ray starts.</summary>
    float StartHeight { get; }
    float FlightTime { get; }
}

public sealed record MeteoriteVo(float Height, float MeteoriteAngle, int ExplosionRadius, float Time);

public sealed record LaserRayVo(float StartHeight, float FlightTime);

public interface ILockedToolsDatabase
{
    UnlockToolSetting? Get(EToolType tool);
}

public sealed record ToolTable(ToolCategoryVo[] ToolCategories, MeteoriteVo Meteorite, LaserRayVo LaserRay, UnlockToolSetting[] LockedTools)
    : IToolsDatabase, IParticleToolSettingsDatabase, IToolShakingDatabase, IExplosionToolSettingsDatabase, IMeteoriteDatabase,
        ILaserRayDatabase, ILockedToolsDatabase, ITable
{
    readonly Dictionary<EToolType, ToolVo> tools =
        ToolCategories.SelectMany(c => c.Tools).DistinctBy(t => t.Type).ToDictionary(t => t.Type);

    public ToolVo GetTool(EToolType tool) => tools.GetValueOrDefault(tool)
        ?? throw new KeyNotFoundException($"[ToolDatabase] Not tool for: {tool}");

    public ToolCategoryVo GetCategory(EToolCategory category) => Array.Find(ToolCategories, c => c.Category == category)
        ?? throw new KeyNotFoundException($"[ToolDatabase] No category {category} in database");

    public EToolCategory GetToolCategory(EToolType tool) =>
        (Array.Find(ToolCategories, c => Array.Exists(c.Tools, t => t.Type == tool))
            ?? throw new KeyNotFoundException($"[ToolDatabase] Not tool category for: {tool}")).Category;

    public float GetInterruption(EToolType tool) => GetTool(tool).Interruption;
    public float GetChance(EToolType tool, int size) => GetTool(tool).Chances is { } chances ? chances[size]
        : throw new KeyNotFoundException($"[ParticleToolSettingsDatabase] Not tool settings for: {tool}");
    public ToolShakingVo GetToolShaking(EToolType tool) => GetTool(tool).Shake
        ?? throw new KeyNotFoundException($"[ToolShakingDatabase] No shaking settings for {tool}");

    public int GetRadius(EToolType tool)
    {
        int radius = GetTool(tool).Radius;
        return radius > 0 ? radius : throw new KeyNotFoundException($"[ExplosionToolSettingsDatabase] No settings for tool type {tool}");
    }

    float IMeteoriteDatabase.Height => Meteorite.Height;
    float IMeteoriteDatabase.MeteoriteAngle => Meteorite.MeteoriteAngle;
    int IMeteoriteDatabase.ExplosionRadius => Meteorite.ExplosionRadius;
    float IMeteoriteDatabase.Time => Meteorite.Time;
    float ILaserRayDatabase.StartHeight => LaserRay.StartHeight;
    float ILaserRayDatabase.FlightTime => LaserRay.FlightTime;

    public UnlockToolSetting? Get(EToolType tool) => Array.Find(LockedTools, t => t.ToolType == tool);

    public void Check(TableCheck check)
    {
        check.Rows(ToolCategories, c => c.Category);
        check.Rows([.. ToolCategories.SelectMany(c => c.Tools)], tool => tool.Type, isOrdered: false, place: "toolCategories");
        var sounds = check.Other<AudioTable>();
        foreach (var tool in Enum.GetValues<EToolType>())
        {
            check.That(tools.GetValueOrDefault(tool)?.Sound is not { } sound || sounds?.Get(sound) is not null || sounds is null,
                $"toolCategories: {tool}", "there is no such sound: add it to soundPacks in assets/tables/sounds.json");
            check.Sign("tool/" + Assets.NameOf(tool), $"toolCategories: {tool}");
            check.Text("tool.name." + tool, $"toolCategories: {tool}");
        }
        check.That(tools.GetValueOrDefault(EToolType.Earthquake)?.Shake?.Duration is null or ConstantValues.Tool.EARTHQUAKE_DURATION,
            "toolCategories: Earthquake", $"must shake for {ConstantValues.Tool.EARTHQUAKE_DURATION} seconds, as long as the ground sinks");
        // Players should see the free tools side by side, and after them which one they unlock next
        var order = LockedTools.Select(t => t.ToolType).ToList();
        foreach (var (category, rows) in ToolCategories)
        {
            var places = Array.ConvertAll(rows, t => order.IndexOf(t.Type));
            check.That(places.SequenceEqual(places.Order()), $"toolCategories: {category}",
                "must hold the free tools first, then the locked ones in the order of lockedTools");
        }
        check.That(Meteorite.Time > 0 && Meteorite.ExplosionRadius > 0, "meteorite", "needs a time and a radius greater than 0");
        check.That(LaserRay.FlightTime > 0, "laserRay.flightTime", "must be greater than 0");
    }
}
