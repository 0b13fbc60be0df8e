using R3;

namespace Tilewake.Tests;

/// <summary>Replacements for settings and services of the game. Tests apply them before the game starts.</summary>
public static class Mock
{
    public sealed record MapSettings(MapSetting MapSetting) : IMapSettings;

    /// <summary>Generates land of one kind of ground, whatever the seed.</summary>
    public class MapGeneratorProvider(int width, int height, ETileType tileType) : IMapGeneratorProvider
    {
        RandomGenerator random = new(1);

        public int Width => width;
        public int Height => height;
        public ETileType[] Map { get; private set; } = [];

        public void ConfigureMap(ISeedProvider seedProvider, int width, int height) { }
        public uint NextSeed() => random.NextUInt();
        public void Clear() { }

        public ETileType[] GenerateMap()
        {
            Map = new ETileType[width * height];
            Array.Fill(Map, tileType);
            return Map;
        }
    }

    /// <summary>Only grass spreads; no other plants grow by themselves.</summary>
    public sealed class Barren : IPlantsSpreadDatabase
    {
        public PlantSpreadVo Get(ESpreadType type) => new(type, 1, 1, 1, Density: 0);
        public static void Apply() => ResourceSubstitute.ReplaceSubstitute<IPlantsSpreadDatabase>(new Barren());
    }

    /// <summary>All tools are unlocked.</summary>
    public sealed class LockedToolsDatabase : ILockedToolsDatabase
    {
        public UnlockToolSetting? Get(EToolType tool) => null;
        public static void Apply() => ResourceSubstitute.ReplaceSubstitute<ILockedToolsDatabase>(new LockedToolsDatabase());
    }

    /// <summary>All technologies are learned.</summary>
    public sealed class TechnologyState(ITechnologyDatabase technologies) : ITechnologiesState
    {
        public ReactiveProperty<EEraType> Era { get; } = new(Enum.GetValues<EEraType>().Max());
        public IEnumerable<TechnologyId> Learned { get; } = [.. technologies.Settings.Select(technology => technology.Type)];
        public Observable<TechnologyId> LearnedObservable => Observable.Empty<TechnologyId>();
        public bool IsLearned(TechnologyId id) => true;
        public void SetLearned(TechnologyId id) { }
        public static void Apply() => ResourceSubstitute.ReplaceSubstitute<ITechnologiesState, TechnologyState>();
    }

    /// <summary>A clock that tests can set forward.</summary>
    public sealed class DateTimeProvider : IDateTimeProvider
    {
        public TimeSpan Offset { get; set; }
        public DateTime Now => DateTime.Now + Offset;
        public DateTime Today => DateTime.Today.AddDays(Offset.Days);
    }

    public sealed record DailyEnergyDatabase(DailyEnergySettings DailyEnergySettings) : IDailyEnergyDatabase
    {
        public DailyEnergySettings Get(EEraType era) => DailyEnergySettings with { Era = era };
    }

    /// <summary>Garden beds of another size, with the usual settlement area.</summary>
    public sealed record GardenBedSettingsProvider(RectPoints GardenBedSize) : IGardenBedSettingsProvider
    {
        public BuildingZone GardenBedSettlementZones { get; } =
            new Tilewake.Settlements.GardenBedSettingsProvider().GardenBedSettlementZones;
    }

    /// <summary>Settlements carry out only the plans that a test gives them.</summary>
    public sealed class PlanningSettlementBotProcessor : IPlanningSettlementBotProcessor, IPlanningSettlementBotManager
    {
        readonly List<IPlannedAction> plans = [];

        public static PlanningSettlementBotProcessor Produce()
        {
            var processor = new PlanningSettlementBotProcessor();
            ResourceSubstitute.ReplaceSubstitute<IPlanningSettlementBotManager>(processor);
            return processor;
        }

        public void Plan(params IPlannedAction[] only)
        {
            plans.Clear();
            plans.AddRange(only);
        }

        public void GetForEvaluate(List<IPlanningSettlementBotProcessor> due) => due.Add(this);
        public bool IsEvaluateTime() => true;
        public void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions) => plannedActions.AddRange(plans);
    }

    sealed record RaidRules(RaidVo Raids) : IRaidDatabase;

    /// <summary>
    /// Settlements go to war at once. <see cref="RaidVo"/> explains the numbers. With the <paramref name="match"/> 0 no settlement is weak.
    /// </summary>
    public static void Wars(float peace = 0, float pause = 1, float match = 0) => ResourceSubstitute.ReplaceSubstitute<IRaidDatabase>(
        new RaidRules(new(Party: 3, peace, pause, match, Weak: match, AgainstWeak: 0.65f)));

    /// <summary>Settlements plan nothing.</summary>
    public static void IdleVillages() => PlanningSettlementBotProcessor.Produce();

    /// <summary>Sets the size of new worlds and, if given, their only kind of ground.</summary>
    public static void MapWithSize(int size, ETileType? tileType = null)
    {
        ResourceSubstitute.ReplaceSubstitute<IMapSettings>(new MapSettings(new(size, size)));
        if (tileType is { } type) ResourceSubstitute.ReplaceSubstitute<IMapGeneratorProvider>(new MapGeneratorProvider(size, size, type));
    }
}
