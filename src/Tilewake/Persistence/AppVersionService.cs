/*
 * Parses the version text of the game options anew on each call.
 */
namespace Tilewake.Persistence;

public sealed class AppVersionService(GameOptions options) : IAppVersionService
{
    public Version GetVersion() => Version.FromString(options.Version);
}
