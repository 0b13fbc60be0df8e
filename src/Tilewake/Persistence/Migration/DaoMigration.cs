namespace Tilewake.Persistence;

/// <summary>Brings stored bytes up to one version.</summary>
public abstract class ADaoMigrator
{
    public abstract Version Version { get; }
    public abstract byte[] Migrate(byte[] bytes);
}

public interface IDaoMigration
{
    /// <param name="version">The version of the game that wrote the bytes.</param>
    /// <returns>Whether anything had to be done.</returns>
    bool Migrate(Version version, ref byte[] bytes);

    /// <summary>A version for each layout that the bytes can have, the newest first. Without migrators there are none.</summary>
    IReadOnlyList<Version> Layouts { get; }
}

/// <summary>Runs all migrators that are newer than the bytes, the oldest first.</summary>
public abstract class ADaoMigration<T>(IEnumerable<T> daoMigrators) : IDaoMigration where T : ADaoMigrator
{
    readonly T[] daoMigrators = [.. daoMigrators.OrderBy(m => m.Version)];

    public IReadOnlyList<Version> Layouts =>
        daoMigrators.Length == 0 ? [] : [.. daoMigrators.Select(m => m.Version).OrderDescending(), default];

    public bool Migrate(Version version, ref byte[] bytes)
    {
        bool changed = false;
        foreach (var migrator in daoMigrators)
        {
            if (migrator.Version <= version) continue;
            bytes = migrator.Migrate(bytes);
            changed = true;
        }
        return changed;
    }
}

/// <summary>
/// Migrates worlds to the layout that a version has brought; see <see cref="GameStateLayouts"/> for what older ones look like. All worlds
/// from 1.4.0 to 1.5.0 have the same layout. A new migrator class needs no registration.
/// </summary>
public abstract class AGameStateDaoMigrator : ADaoMigrator;

public interface IGameStateDaoMigration : IDaoMigration;

public sealed class GameStateDaoMigration(IEnumerable<AGameStateDaoMigrator> daoMigrators)
    : ADaoMigration<AGameStateDaoMigrator>(daoMigrators), IGameStateDaoMigration;
