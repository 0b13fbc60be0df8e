using System.Diagnostics;
using System.Globalization;

/// <param name="Url">Of the service that answers for the spreadsheet.</param>
/// <param name="Timeout">Seconds to wait for its answer.</param>
sealed record SpreadsheetSettings(string Url, string Spreadsheet, string Password, float Timeout = 20)
{
    public static SpreadsheetSettings FromEnvironment()
    {
        static string read(string name) =>
            Environment.GetEnvironmentVariable(name) ?? throw new InvalidOperationException($"{name} is not set");
        string? seconds = Environment.GetEnvironmentVariable("TILEWAKE_SHEET_TIMEOUT");
        var settings = new SpreadsheetSettings(read("TILEWAKE_SHEET_URL"), read("TILEWAKE_SHEET"), read("TILEWAKE_SHEET_PASSWORD"));
        return float.TryParse(seconds, CultureInfo.InvariantCulture, out float timeout) ? settings with { Timeout = timeout } : settings;
    }
}

sealed class SpreadsheetConnection(SpreadsheetSettings settings)
{
    static readonly HttpClient client = new() { Timeout = Timeout.InfiniteTimeSpan };

    /// <returns>What the service answered, even if that is an error, which is told.</returns>
    public async Task<string> Create(Dictionary<string, string> form)
    {
        form.Add("ssid", settings.Spreadsheet);
        form.Add("pass", settings.Password);
        var watch = Stopwatch.StartNew();
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(settings.Timeout));
        try
        {
            using var answer = await client.PostAsync(settings.Url, new FormUrlEncodedContent(form), patience.Token);
            if (!answer.IsSuccessStatusCode) Tell($"{(int)answer.StatusCode} {answer.ReasonPhrase}");
            return await answer.Content.ReadAsStringAsync(patience.Token);
        }
        catch (HttpRequestException e)
        {
            Tell(e.Message);
            return "";
        }
        catch (OperationCanceledException)
        {
            throw new TimeoutException($"[{nameof(SpreadsheetConnection)}] Time out: {watch.Elapsed.TotalSeconds}");
        }

        void Tell(string error)
        {
            double seconds = watch.Elapsed.TotalSeconds;
            Console.Error.WriteLine($"Connection error after {seconds} seconds: {error} {seconds}");
        }
    }
}

sealed class Spreadsheet(SpreadsheetConnection connection)
{
    public Task<string> GetTable(string name) => connection.Create(new() { ["action"] = "GetTableMapped", ["type"] = name });
}
