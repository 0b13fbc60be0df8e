// Copies tables from the designers' spreadsheet into the game: dotnet run --project tools/Tables -- units plants.spreads
// "units" is a whole file, "plants.spreads" one list in a file. Environment variables say where the spreadsheet is and give access to it:
// TILEWAKE_SHEET_URL, TILEWAKE_SHEET, TILEWAKE_SHEET_PASSWORD, and TILEWAKE_SHEET_TIMEOUT in seconds. "--to FOLDER" at the end changes the
// tables in that folder.
using System.Text.Json;

string folder = Path.Combine("assets", "tables");
if (args is [.., "--to", var other])
{
    folder = other;
    args = args[..^2];
}
if (args.Length == 0)
{
    Console.Error.WriteLine("Which tables? Names of files in assets/tables, or of lists in them like plants.spreads");
    return 1;
}
try
{
    var spreadsheet = new Spreadsheet(new SpreadsheetConnection(SpreadsheetSettings.FromEnvironment()));
    var files = new List<GeneratedFile>();
    foreach (string name in args) files.Add(TableText.Place(folder, name, await spreadsheet.GetTable(name), files));
    GeneratorSerializer.Save(files);
    Console.WriteLine($"{string.Join(", ", args)}: done. The game checks its tables when it starts.");
    return 0;
}
catch (Exception e) when (e is JsonException or TimeoutException or InvalidOperationException or IOException)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}
