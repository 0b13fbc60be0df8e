namespace Tilewake.Persistence;

/// <summary>A whole world as it lies in a file. Two are equal when they hold the same things, in whatever order.</summary>
public sealed record GameState : IByteConvertable
{
    public MapState MapState { get; private set; } = new();
    public WorldState WorldState { get; private set; } = new();
    public List<SettlementState> Settlements { get; private set; } = [];
    public List<EffectState> Effects { get; private set; } = [];
    public List<ItemState> Items { get; private set; } = [];
    public List<PlantState> Plants { get; private set; } = [];
    public List<UnitState> Units { get; private set; } = [];
    public List<BuildingState> Buildings { get; private set; } = [];

    public void ToByte(ByteWriter writer)
    {
        writer.Write(MapState);
        writer.Write(WorldState);
        writer.Write<SettlementState>(Settlements);
        writer.Write<EffectState>(Effects);
        writer.Write<ItemState>(Items);
        writer.Write<PlantState>(Plants);
        writer.Write<UnitState>(Units);
        writer.Write<BuildingState>(Buildings);
    }

    public void FromByte(ByteReader reader)
    {
        MapState = reader.Read<MapState>();
        WorldState = reader.Read<WorldState>();
        Settlements = reader.ReadList<SettlementState>(smallest: 29);
        Effects = reader.ReadList<EffectState>(smallest: 8);
        Items = reader.ReadList<ItemState>(smallest: 11);
        Plants = reader.ReadList<PlantState>(smallest: 10);
        Units = reader.ReadList<UnitState>(smallest: 26);
        Buildings = reader.ReadList<BuildingState>(smallest: 12);
    }

    public bool Equals(GameState? other) => other is not null && MapState == other.MapState && WorldState == other.WorldState
        && AreSame(Settlements, other.Settlements) && AreSame(Effects, other.Effects) && AreSame(Items, other.Items)
        && AreSame(Plants, other.Plants) && AreSame(Units, other.Units) && AreSame(Buildings, other.Buildings);

    static bool AreSame<T>(List<T> a, List<T> b) where T : IUidProperty =>
        a.OrderBy(thing => (int)thing.Uid).SequenceEqual(b.OrderBy(thing => (int)thing.Uid));

    public override int GetHashCode() => MapState.GetHashCode();
}
