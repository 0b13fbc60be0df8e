// Draws all pictures and makes all sounds of the game: dotnet run --project tools/Artwork
// With names it makes only those: dotnet run --project tools/Artwork -- world display
// "--to FOLDER" at the end writes to that folder instead of the assets.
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

if (args is [.., "--to", var folder])
{
    Files.Output = folder;
    args = args[..^2];
}
if (args is ["look", ..])
{
    Preview.Draw(args[1..]);
    return 0;
}
if (args is ["show", ..])
{
    Showcase.Draw(args[1..]);
    return 0;
}
if (args.FirstOrDefault(name => artists.All(artist => artist.Name != name)) is { } unknown)
{
    string known = string.Join(", ", artists.Select(artist => artist.Name));
    Console.Error.WriteLine($"There is no \"{unknown}\". Known are: {known}, look and show.");
    return 1;
}
foreach (var (name, draw) in artists)
{
    if (args.Length > 0 && !args.Contains(name)) continue;
    draw();
    Console.WriteLine($"{name}: done");
}
return 0;
