namespace Tilewake.Entities;

[Game(40)]
public sealed class PlantComponent : IComponent
{
    public override string ToString() => "IsPlant";
}

[Game(46)]
public sealed class LastLevelChangeComponent : IComponent
{
    public float Value;
}

/// <summary>
/// Not in use, nothing reads it: PlantGroupsService asks the table of plants for the spreadType. The same goes for the other four
/// components whose names end in SpreadComponent.
/// </summary>
[Game(53)]
public sealed class BushSpreadComponent : IComponent
{
    public override string ToString() => "IsBushSpread";
}

/// <summary>Not in use: see BushSpreadComponent.</summary>
[Game(54)]
public sealed class ForestSpreadComponent : IComponent
{
    public override string ToString() => "IsForestSpread";
}

/// <summary>Not in use: see BushSpreadComponent.</summary>
[Game(55)]
public sealed class GardenBedSpreadComponent : IComponent
{
    public override string ToString() => "IsGardenBedSpread";
}

[Game(56)]
public sealed class GrowingComponent : IComponent
{
    public override string ToString() => "IsGrowing";
}

/// <summary>Not in use: see BushSpreadComponent.</summary>
[Game(57)]
public sealed class SandSpreadComponent : IComponent
{
    public override string ToString() => "IsSandSpread";
}

/// <summary>Not in use: see BushSpreadComponent.</summary>
[Game(58)]
public sealed class SnowSpreadComponent : IComponent
{
    public override string ToString() => "IsSnowSpread";
}

[Game(59)]
public sealed class BushComponent : IComponent
{
    public override string ToString() => "IsBush";
}

[Game(60)]
public sealed class TreeComponent : IComponent
{
    public override string ToString() => "IsTree";
}
