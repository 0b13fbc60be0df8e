using System.Diagnostics.CodeAnalysis;

namespace Tilewake.Living;

/// <summary>Finds units. What the queries hand out may be set even where the answer is no.</summary>
public interface IUnitUtils
{
    /// <summary>All that live and stand in the open; the caller disposes the list.</summary>
    ListPool<GameEntity>.IReusable GetUnitsOnMap();

    bool GetAliveTargetEntity(GameEntity unit, [NotNullWhen(true)] out GameEntity? target);
    bool GetAliveEntity(Uid uid, [NotNullWhen(true)] out GameEntity? entity);
    bool GetDeadTargetEntity(GameEntity unit, [NotNullWhen(true)] out GameEntity? target);

    /// <summary>Alive or dead, but not inside a building.</summary>
    bool GetTargetEntity(GameEntity unit, [NotNullWhen(true)] out GameEntity? target);
}
