namespace Tilewake.Tests;

/// <summary>What tests put in the place of the game's own settings and services, before they start it.</summary>
public static class Mock
{
    public sealed record MapSettings(MapSetting MapSetting) : IMapSettings;

    /// <summary>Land of one kind, whatever the seed.</summary>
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

    /// <summary>No tool waits for a technology.</summary>
    public sealed class LockedToolsDatabase : ILockedToolsDatabase
    {
        public UnlockToolSetting? Get(EToolType tool) => null;
        public static void Apply() => ResourceSubstitute.ReplaceSubstitute<ILockedToolsDatabase>(new LockedToolsDatabase());
    }

    sealed class NoPlans : IPlanningSettlementBotManager
    {
        public void GetForEvaluate(List<IPlanningSettlementBotProcessor> due) { }
    }

    /// <summary>Settlements order nothing.</summary>
    public static void IdleVillages() => ResourceSubstitute.ReplaceSubstitute<IPlanningSettlementBotManager>(new NoPlans());

    /// <summary>New worlds are this large, and of one kind of ground when one is given.</summary>
    public static void MapWithSize(int size, ETileType? tileType = null)
    {
        ResourceSubstitute.ReplaceSubstitute<IMapSettings>(new MapSettings(new(size, size)));
        if (tileType is { } type) ResourceSubstitute.ReplaceSubstitute<IMapGeneratorProvider>(new MapGeneratorProvider(size, size, type));
    }
}
