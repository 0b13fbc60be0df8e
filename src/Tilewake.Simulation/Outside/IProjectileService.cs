namespace Tilewake.Outside;

public enum EProjectileType { Arrow }

public interface IProjectileService
{
    /// <summary>Lets something fly in an arc, so many tiles a second.</summary>
    /// <returns>Tells when it arrives.</returns>
    ICompletable Play(EProjectileType type, Vector2 from, Vector2 to, float speed);
}
