using Loom.Frames;
using Tilewake;
using Tilewake.Entities;
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.Persistence;
using Tilewake.World;

// Plays and saves all the time until the test kills this process. Each save holds a number, counted up in the world's deaths, and is
// printed when it has finished, so that the test knows which save it must find.

ResourceSubstitute.AddSubstitute<IMapSettings>(new SmallMap());
using var game = new Game(new HeadlessHost(), new GameOptions(args[0], (uint)Environment.TickCount));
game.Start();
if (!game.StepUntil(() => game.IsReady)) return 1;
var progress = game.Resolve<IProgressService>();
var info = game.Resolve<WorldContext>().infoEntity!;
var map = game.Resolve<IMapService>();
var tiles = game.Resolve<IMapEntityHolder>();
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
