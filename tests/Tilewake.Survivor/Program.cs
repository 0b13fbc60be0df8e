using Loom.Frames;
using Tilewake;
using Tilewake.Entities;
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.Persistence;
using Tilewake.Wiring;
using Tilewake.World;

// Plays and saves all the time until the test kills this process, or as often as the second argument says. Each save holds a number,
// counted up in the world's deaths, and is printed when it has finished, so that the test knows which save it must find.
// With 0 saves it only tells whether the game starts.

// What fails behind the loading screen is only logged
var errors = new ErrorPrinter();
ResourceSubstitute.AddSubstitute<IMapSettings>(new SmallMap());
Game game;
try
{
    game = new(new HeadlessHost(), new GameOptions(args[0], (uint)Environment.TickCount));
    game.Start();
}
catch (Exception e)
{
    var cause = e.GetBaseException();
    // A fault in a table needs no stack trace: it names the file and what to do
    Console.Error.WriteLine(cause is InvalidDataException ? cause.Message : cause);
    return 1;
}
using var running = game;
if (!game.StepUntil(() => game.IsReady))
{
    Console.Error.WriteLine(errors.HasErrors
        ? "The game does not start; the error above says why"
        : "The game did not come out of its loading screen");
    return 1;
}
int left = args.Length > 1 ? int.Parse(args[1]) : int.MaxValue;
var progress = game.Resolve<IProgressService>();
var info = game.Resolve<WorldContext>().infoEntity!;
var map = game.Resolve<IMapService>();
var tiles = game.Resolve<IMapEntityHolder>();
for (int saves = info.deaths.Value + 1; left-- > 0; saves++)
{
    info.ReplaceDeaths(saves);
    for (int i = 0; i < 40; i++)
        map.UpdateTileType(tiles.Entities[(saves * 977 + i * 131) % tiles.Entities.Length], (ETileType)((saves + i) % 25));
    // The game replaces the backup only if its last save was at least two seconds ago, as it is for players
    for (int frame = 0; frame < 2 * Clock.FramesPerSecond; frame++) game.Loop.Clock.Advance();
    progress.SaveProgress();
    while (progress.IsSaveInProgress) game.Step();
    Console.WriteLine(saves);
}
return 0;

sealed record SmallMap : IMapSettings
{
    public MapSetting MapSetting => new(64, 64);
}
