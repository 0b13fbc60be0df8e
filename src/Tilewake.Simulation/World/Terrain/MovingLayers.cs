namespace Tilewake.World;

public enum EMoveType { Land, Nautical, AcidResistant }

/// <param name="NotAllowedForMove">The ground that is closed to this way of moving.</param>
/// <param name="AllowException">Building layers that open closed ground.</param>
/// <param name="DenyException">Building layers that close open ground.</param>
public sealed record MovingLayersVo(EMoveType MoveType, TileLayers NotAllowedForMove, long AllowException = 0, long DenyException = 0)
{
    /// <param name="buildings">The building layers of the tile.</param>
    public bool IsOpen(ETileType type, long buildings) =>
        PathUtils.AllowForMove(type, NotAllowedForMove.Flags, AllowException, DenyException, buildings);
}

public interface IMovingLayersDatabase
{
    MovingLayersVo Get(EMoveType moveType);
}

public static class PathUtils
{
    /// <summary>Whether a tile can be walked on, from its ground and what buildings laid over it.</summary>
    public static bool AllowForMove(ETileType tileType, long notAllowedTileType, long allowException, long denyException,
        long buildingLayerMask) =>
        notAllowedTileType.Has(tileType) ? (buildingLayerMask & allowException) != 0 : (buildingLayerMask & denyException) == 0;
}
