namespace Tilewake.Entities;

/// <summary>What a unit is doing, or what it will do with its target.</summary>
public enum ETaskType
{
    None, Idle, Walking, Construct, Upgrade, PlaceFoundation, WalkwayMaking, Attacking, Harvesting, GardenBedMaking,
}

/// <summary>How the uid of a target is to be read.</summary>
public enum ETargetType
{
    SettlementUid, GameEntity, Tile,
}

public enum EActionType
{
    HerbivorousTileEating, HerbivorousGameEntityEating, EnemyAvoiding, HerbivorousWandering, PredatorHuntingNormal,
    PredatorHuntingExtreme, PredatorEating, ZombieHunting, Madness, CockroachEating, CockroachHunting, SelfDefence, FoundationPlacement,
    BuildingConstruction, BuildingUpgrade, WheatPlanting, WalkwayMaking, HarvestTree, HarvestStraw, MoveToGameEntity,
    AttackPredatorInRange, ProtectInhabitant, AttackEnemySettlement, GardenBedCreation, HarvestWheat, SettlementWandering,
    MoveToEndPoint, SlimeHunting, SettlementEat, AttackEnemyBuilding, TowerDefence, BuildingProduceResource, DeliverResource,
}
