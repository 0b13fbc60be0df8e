/*
 * Writes to Serilog through the static GelfLogger.Sink and reads on a local server what arrives
 * there. A GelfLogger object sets the address and the filters while it lives, but the sink can
 * also send without one, which the tests of a failed start and of a fatal error rely on. Letters
 * are read in the order of their arrival, so a message that should have been held back shows up in
 * place of the expected one.
 */
using System.Diagnostics;
using System.Text.Json;
using Loom.Frames;
using Serilog;
using Tilewake.Services;

namespace Tilewake.Tests.Services;

public sealed class GelfLoggerTests
{
    /// <summary>
    /// Its name also serves as the denied type in the first test.
    /// </summary>
    sealed record Settings(RemoteLogSetting RemoteLog) : IRemoteLogSettings;

    [Fact]
    public async Task Errors_and_signed_messages_reach_the_server_until_the_first_exception()
    {
        using var server = new PostOffice();
        async Task<JsonElement> receive()
        {
            var (type, text) = await server.Receive();
            Assert.Equal("application/x-www-form-urlencoded", type);
            return JsonDocument.Parse(text).RootElement;
        }

        // All starts share these preferences, which is how the second session with a server knows
        // that it is number 2.
        var preferences = new InMemoryPlayerPrefsManager();
        using var log = new LoggerConfiguration().WriteTo.Sink(GelfLogger.Sink).CreateLogger();
        GelfLogger start(string host) => new(new Settings(new(host, "test")), preferences, new("", 1), new HeadlessHost());

        // With an empty host there is nowhere to send to, so this error must vanish without a
        // fault.
        using (start("")) log.Error("Nobody hears this");
        using (var logger = start(server.Address))
        {
            // Messages are judged by the name in brackets at their front: one filter is given a
            // type, the other a whole namespace.
            logger.AddDeniedType<Settings>().AddDeniedNamespace(typeof(GelfLogger).Namespace!);
            log.Information("[Settings] is denied");
            log.Information("[{Type}] is denied too", nameof(Settings));
            log.Information("[GelfLogger] is denied with all of its kind");
            log.Information("Nothing stands in front");
            log.Information("] the wrong way round [");
            log.Warning("[Program] not worth it");
            log.Information("[{Type}] {State}", "Program", "Ready");
            // None of the six messages before "Ready" may be sent, or it would be read here
            // instead. They are denied by type or namespace, lack a proper name in front, or are a
            // mere warning.
            var message = await receive();
            // The levels are those of syslog, where a lower number is worse: 6 is information, 3
            // an error and 2 critical.
            Assert.Equal(("1.1", "[Program] Ready", 6, "1", "Log"), (message.GetProperty("version").GetString(),
                message.GetProperty("short_message").GetString(), message.GetProperty("level").GetInt32(),
                message.GetProperty("_session").GetString(), message.GetProperty("_logType").GetString()));
            log.Error(new InvalidOperationException(), "It broke");
            log.Error("Too late");
            // The exception raises an Error from level 3 to 2 and ends the sending for this
            // session.
            Assert.Equal(2, (await receive()).GetProperty("level").GetInt32());
        }
        using (start(server.Address))
        {
            // Had "Too late" been sent after the exception, it would arrive here before "Again".
            log.Error("Again");
            var message = await receive();
            Assert.Equal(("Again", 3, "2"), (message.GetProperty("short_message").GetString(), message.GetProperty("level").GetInt32(),
                message.GetProperty("_session").GetString()));
        }
    }

    /// <summary>The address of the server stands in settings.json, which may itself be damaged behind the address.</summary>
    [Theory]
    [InlineData("tables/units.json", "")]
    [InlineData("tables/settings.json", """{"remoteLog": {"host": "ADDRESS", "source": "test"}, "mapSetting": """)]
    [InlineData("sprites/font.json", null)]
    public async Task A_start_that_fails_on_a_damaged_or_missing_file_reaches_the_server(string name, string? text)
    {
        using var server = new PostOffice();
        string folder = Directory.CreateTempSubdirectory("tilewake").FullName, assets = Path.Combine(folder, "assets");
        string whole = Path.Combine(AppContext.BaseDirectory, "assets");
        // Copies only the files that the start needs before it reaches the fault, so each case
        // fails because of the one file that is missing or damaged.
        string[] needed = ["sprites/font.json", "sprites/font.png", "sprites/ui.json", "sprites/ui.png", "tables/settings.json"];
        foreach (string file in needed)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(assets, file))!);
            File.Copy(Path.Combine(whole, file), Path.Combine(assets, file));
        }
        string settings = Path.Combine(assets, "tables", "settings.json");
        // The address goes into the copied settings first. The case that damages settings.json
        // overwrites them afterwards and brings the address in its own text.
        File.WriteAllText(settings, File.ReadAllText(settings).Replace("\"host\": \"\"", $"\"host\": \"{server.Address}\""));
        // Null stands for a missing file and any other text for a damaged one.
        if (text is null) File.Delete(Path.Combine(assets, name));
        else File.WriteAllText(Path.Combine(assets, name), text.Replace("ADDRESS", server.Address));
        using var log = new LoggerConfiguration().WriteTo.Sink(GelfLogger.Sink).CreateLogger();
        // The game never comes to life, so the fault must reach the server with only what could be
        // read of the settings.
        var fault = Assert.ThrowsAny<Exception>(() => new Game(new HeadlessHost(), new(folder, 1) { AssetsFolder = assets }));
        log.Fatal(fault, "[Program] The game ended");
        // The letter has to name the file, or nobody could tell which one broke the start.
        Assert.Contains(Path.GetFileName(name), (await server.Receive()).Text);
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task A_server_that_does_not_answer_gets_one_letter_at_a_time_and_at_once_what_ends_the_program()
    {
        using var server = new PostOffice();
        using var log = new LoggerConfiguration().WriteTo.Sink(GelfLogger.Sink).CreateLogger();
        // Writes 300 letters faster than the server answers; only the first may be on its way
        // while the others wait.
        using (new GelfLogger(new Settings(new(server.Address, "test")), new InMemoryPlayerPrefsManager(), new("", 1), new HeadlessHost()))
            for (int i = 0; i < 300; i++) log.Information("[Program] Letter {Number}", i);
        Assert.Contains("Letter 0", await server.Read());
        // The fatal error goes past the waiting letters: the next one read is "The end" and not
        // "Letter 1". It is also sent after the GelfLogger was disposed.
        log.Fatal(new InvalidOperationException(), "The end");
        Assert.Contains("The end", await server.Read());
        var watch = Stopwatch.StartNew();
        log.Dispose();
        // Dispose gives the open letters at least a second to get through, but a silent server
        // must not hold up the end of the program for more than 20.
        Assert.InRange(watch.Elapsed.TotalSeconds, 1, 20);
    }
}
