// Draws every picture and makes every sound of the game anew: dotnet run --project tools/Artwork
// With names behind it, only those: dotnet run --project tools/Artwork -- world display
// "--to FOLDER" at the end leaves the assets as they are and writes there.
(string Name, Action Draw)[] artists =
[
    ("ground", GroundSheets.Draw),
    ("letters", Font.Draw),
    ("world", WorldSheet.Draw),
    ("far", FarSheet.Draw),
    ("display", DisplaySheet.Draw),
    ("theatre", TheatreSheet.Draw),
    ("icon", Icon.Draw),
    ("sounds", SoundFiles.Draw),
];

if (args is [.., "--to", var folder]) (Files.Output, args) = (folder, args[..^2]);
if (args is ["look", ..])
{
    Preview.Draw(args[1..]);
    return;
}
if (args is ["show", ..])
{
    Showcase.Draw(args[1..]);
    return;
}
foreach (var (name, draw) in artists)
{
    if (args.Length > 0 && !args.Contains(name)) continue;
    draw();
    Console.WriteLine($"{name}: done");
}
