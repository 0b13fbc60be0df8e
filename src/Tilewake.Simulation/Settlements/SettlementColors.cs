using Loom.Drawing;
using Tilewake.Frame;
using Tilewake.Outside;

namespace Tilewake.Settlements;

public interface ISettlementColorsDatabase
{
    Color[] GetColors();
}

public interface ISettlementNamesDatabase
{
    string[] GetNames();
}

public sealed record SettlementTable(string[] Colors, string[] Names) : ISettlementColorsDatabase, ISettlementNamesDatabase, ITable
{
    readonly Color[] colors = [.. Colors.Select(c => c.ToColor())];

    public Color[] GetColors() => colors;
    public string[] GetNames() => Names;

    public void Check(TableCheck check)
    {
        check.That(Colors.Length > 0, "colors", "needs at least one");
        check.That(Names.Length > 0, "names", "needs at least one");
    }
}

/// <summary>Chooses a name from the table. Not in use: settlements get their names from INameGeneratorService.</summary>
public sealed class SettlementNameFactory(ISettlementNamesDatabase database, IRandomProvider random)
{
    public string Create() => database.GetNames()[random.Range(database.GetNames().Length)];
}

/// <summary>Every settlement has its colour, which its people wear and its houses show.</summary>
public interface ISettlementMaterialService
{
    /// <summary>The colour of a new settlement: a random one of those that the fewest settlements have.</summary>
    int PickOutMaterialIndex();

    Material GetMaterial(int index);
    Material GetMaterial(Uid settlement);

    /// <summary>The plain one when the entity has no settlement.</summary>
    Material GetMaterial(GameEntity entity);

    Material GetDefaultMaterial();

    /// <summary>The material of something that burns, in the colour of the settlement.</summary>
    Material GetFireMaterial(int index);
    Material GetFireMaterial(Uid settlement);
    Material GetFireMaterial(GameEntity entity);
    Material GetFireDefaultMaterial();
}

public sealed class SettlementMaterialService(ISettlementColorsDatabase database, IMaterialDatabase materialDatabase,
    SettlementContext settlements, IRandomProvider random) : ISettlementMaterialService
{
    readonly Material plain = new("Colorable"), fire = materialDatabase.Get(MaterialNames.BURNING);
    readonly Material[] materials = [.. database.GetColors().Select((color, i) => new Material($"Colorable {i}") { Cloth = color })];
    readonly Material[] fireMaterials = [.. database.GetColors().Select((color, i) =>
        new Material($"Burning {i}") { Cloth = color, Tint = materialDatabase.Get(MaterialNames.BURNING).Tint })];
    readonly Group<SettlementEntity> living =
        settlements.GetGroup(SettlementMatcher.AllOf(SettlementMatcher.MaterialIndex).NoneOf(SettlementMatcher.Destroyed));

    public int PickOutMaterialIndex()
    {
        int[] uses = new int[materials.Length];
        foreach (var settlement in living) uses[Slot(settlement.materialIndex.Value)]++;
        // A loop, since uses.Min() is only compiled by the JIT when it is first called. That would hold up the game when the first village
        // is founded
        int least = uses[0];
        foreach (int count in uses) least = Math.Min(least, count);
        int[] free = [.. Enumerable.Range(0, uses.Length).Where(index => uses[index] == least)];
        return free[random.Range(free.Length)];
    }

    // The index in a save may be out of range
    int Slot(int index) => (int)((uint)index % (uint)materials.Length);

    int? SlotOf(Uid settlement) => settlements.GetEntityWithUid(settlement) is { hasMaterialIndex: true } found
        ? Slot(found.materialIndex.Value) : null;

    public Material GetMaterial(int index) => materials[Slot(index)];
    public Material GetMaterial(Uid settlement) => SlotOf(settlement) is { } slot ? materials[slot] : plain;
    public Material GetMaterial(GameEntity entity) => entity.hasSettlement ? GetMaterial(entity.settlement.Uid) : plain;
    public Material GetDefaultMaterial() => plain;
    public Material GetFireMaterial(int index) => fireMaterials[Slot(index)];
    public Material GetFireMaterial(Uid settlement) => SlotOf(settlement) is { } slot ? fireMaterials[slot] : fire;
    public Material GetFireMaterial(GameEntity entity) => entity.hasSettlement ? GetFireMaterial(entity.settlement.Uid) : fire;
    public Material GetFireDefaultMaterial() => fire;
}

/// <summary>Gives a new member the colour of its settlement.</summary>
public sealed class SettlementMaterialSetterSystem(GameContext game, ISettlementMaterialService materials)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Settlement)
{
    protected override bool Filter(GameEntity entity) => entity is { isEnabled: true, hasSettlement: true, isDestroyed: false };

    protected override void Execute(GameEntity entity)
    {
        var material = materials.GetMaterial(entity);
        entity.ReplaceDefaultMaterial(material);
        entity.ReplaceMaterial(material);
    }
}
