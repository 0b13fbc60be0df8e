/*
 * Runs the Tables program as a separate process against a PostOffice that plays the spreadsheet
 * service. Start passes the address, sheet and password through the environment and names a
 * temporary folder as the target; Fetch answers one request for each table and collects the exit
 * code and the output. The tests check that only a valid answer changes the table file, and that
 * the password is neither shown nor sent unencrypted to another machine.
 */
using System.Diagnostics;

namespace Tilewake.Tests.Frame;

public sealed class SpreadsheetTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tables").FullName;
    readonly PostOffice service = new();

    public void Dispose()
    {
        service.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    Process Start(string address, params string[] tables)
    {
        var call = OtherProgram.Call("Tables", [.. tables, "--to", folder]);
        call.Environment["TILEWAKE_SHEET_URL"] = address;
        call.Environment["TILEWAKE_SHEET"] = "game";
        // The & separates fields in a query, so this password shows whether it is escaped: it must
        // arrive as a%26b.
        call.Environment["TILEWAKE_SHEET_PASSWORD"] = "a&b";
        // Seconds that a busy machine may need to answer
        call.Environment["TILEWAKE_SHEET_TIMEOUT"] = "600";
        call.RedirectStandardError = true;
        return Process.Start(call)!;
    }

    /// <summary>Runs the program once; the spreadsheet service answers every request with this text.</summary>
    /// <returns>The exit code and the last request.</returns>
    async Task<(int ExitCode, string Asked)> Fetch(string[] tables, int status, string answer)
    {
        using var run = Start(service.Address, tables);
        string asked = "";
        // The program asks once for each table, so all requests must be answered before its output
        // can be read to the end.
        foreach (string _ in tables) asked = (await service.Receive(status, answer)).Text;
        string told = await run.StandardOutput.ReadToEndAsync() + await run.StandardError.ReadToEndAsync();
        await run.WaitForExitAsync();
        Assert.DoesNotContain("a&b", told);
        return (run.ExitCode, asked);
    }

    [Fact]
    public async Task Lists_of_a_table_come_from_the_spreadsheet_and_an_error_changes_nothing()
    {
        string file = Path.Combine(folder, "plants.json");
        // Comments and spaces that somebody has written by hand must stay
        const string table = """
            {
              // What the keys mean
              "plants": [
                {
                  "type":  "Bush" }
              ],
              "trees": [
                {"type": "Bush"}
              ],
              "spreads": []
            }

            """;
        File.WriteAllText(file, table);

        Assert.Equal((1, "action=GetTableMapped&type=plants.plants&ssid=game&pass=a%26b"), await Fetch(["plants.plants"], 500, "No"));
        // Each answer is wrong in its own way, such as a refused status with a good body, an error
        // inside a list, a number as type, an object instead of a list, or an empty list.
        foreach (var (name, status, answer) in new[]
        {
            ("plants", 403, table), ("plants", 200, """{"error": "No"}"""), ("plants.trees", 200, """[{"error": "No"}]"""),
            ("plants.trees", 200, """[{"type": 1}]"""), ("plants.trees", 200, """{"type": "Cactus"}"""), ("plants.trees", 200, "[]"),
            ("plants", 200, """{"plants": [{"error": "No"}], "trees": [], "spreads": []}"""),
        }) Assert.Equal(1, (await Fetch([name], status, answer)).ExitCode);
        Assert.Equal(table, File.ReadAllText(file));
        Assert.Equal(0, (await Fetch(["plants.plants", "plants.trees"], 200, """[{"type":"Cactus"}]""")).ExitCode);
        // Only the values in the two lists change; the comment, the double space and the line
        // breaks stay.
        Assert.Equal(table.Replace("Bush", "Cactus"), File.ReadAllText(file));
    }

    [Fact]
    public async Task The_password_goes_unencrypted_to_this_machine_only()
    {
        using var run = Start("http://tables.example/", "plants");
        // The host is not this machine, so the program must ask for https and stop.
        Assert.Contains("https", await run.StandardError.ReadToEndAsync());
        await run.WaitForExitAsync();
        Assert.Equal(1, run.ExitCode);
    }
}
