using System.Diagnostics.CodeAnalysis;

namespace Tilewake.Living;

/// <summary>Finds units. The out parameters may be set even when the result is false.</summary>
public interface IUnitUtils
{
    /// <summary>All living units that are not inside a building; the caller disposes the list.</summary>
    ListPool<GameEntity>.IReusable GetUnitsOnMap();

    bool GetAliveTargetEntity(GameEntity unit, [NotNullWhen(true)] out GameEntity? target);
    bool GetAliveEntity(Uid uid, [NotNullWhen(true)] out GameEntity? entity);
    bool GetDeadTargetEntity(GameEntity unit, [NotNullWhen(true)] out GameEntity? target);

    /// <summary>Alive or dead, but not inside a building.</summary>
    bool GetTargetEntity(GameEntity unit, [NotNullWhen(true)] out GameEntity? target);
}
