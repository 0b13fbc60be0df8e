using Loom.Frames;
using Tilewake;
using Tilewake.Entities;
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.Persistence;
using Tilewake.World;

// Plays and saves without a pause until somebody kills it. Before each save the world's deaths are counted up, and every finished save is
// told, so that whoever comes after knows which world he has to find.

ResourceSubstitute.AddSubstitute<IMapSettings>(new SmallMap());
using var game = new Game(new HeadlessHost(), new GameOptions(args[0], (uint)Environment.TickCount));
game.Start();
if (!game.StepUntil(() => game.IsReady)) return 1;
var (progress, info, map, tiles) = (game.Resolve<IProgressService>(), game.Resolve<WorldContext>().infoEntity!, game.Resolve<IMapService>(),
    game.Resolve<IMapEntityHolder>());
for (int saves = info.deaths.Value + 1; ; saves++)
{
    info.ReplaceDeaths(saves);
    for (int i = 0; i < 40; i++)
        map.UpdateTileType(tiles.Entities[(saves * 977 + i * 131) % tiles.Entities.Length], (ETileType)((saves + i) % 25));
    progress.SaveProgress();
    while (progress.IsSaveInProgress) game.Step();
    Console.WriteLine(saves);
}

sealed record SmallMap : IMapSettings
{
    public MapSetting MapSetting => new(64, 64);
}
