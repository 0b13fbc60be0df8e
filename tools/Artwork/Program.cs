// Draws every picture and makes every sound of the game anew: dotnet run --project tools/Artwork
using Artwork;

foreach (var (name, work) in new (string, Action)[] { ("letters", Font.Draw), ("world", World.Draw), ("display", Display.Draw), ("sounds", Sounds.Draw) })
{
    work();
    Console.WriteLine($"{name}: done");
}
