using System.Diagnostics;
using System.Globalization;

/// <param name="Url">The address of the service that reads the spreadsheet.</param>
/// <param name="Timeout">Seconds to wait for its answer.</param>
sealed record SpreadsheetSettings(Uri Url, string Spreadsheet, string Password, float Timeout = 20)
{
    public static SpreadsheetSettings FromEnvironment()
    {
        static string read(string name) =>
            Environment.GetEnvironmentVariable(name) ?? throw new InvalidOperationException($"{name} is not set");
        if (!Uri.TryCreate(read("TILEWAKE_SHEET_URL"), UriKind.Absolute, out var url) || url.Scheme != "https" && !IsThisMachine(url))
            throw new InvalidOperationException("TILEWAKE_SHEET_URL has to begin with https://, because the password is sent there");
        var settings = new SpreadsheetSettings(url, read("TILEWAKE_SHEET"), read("TILEWAKE_SHEET_PASSWORD"));
        string? seconds = Environment.GetEnvironmentVariable("TILEWAKE_SHEET_TIMEOUT");
        return float.TryParse(seconds, CultureInfo.InvariantCulture, out float timeout) ? settings with { Timeout = timeout } : settings;
    }

    /// <summary>Whether the address is on this machine, the only case in which the password may be sent unencrypted.</summary>
    public static bool IsThisMachine(Uri url) => url is { Scheme: "http", IsLoopback: true };
}

sealed class SpreadsheetConnection(SpreadsheetSettings settings)
{
    // A redirect from this machine could send the password unencrypted to another one
    readonly HttpClient client = new(new HttpClientHandler { AllowAutoRedirect = !SpreadsheetSettings.IsThisMachine(settings.Url) })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    public async Task<string> Create(Dictionary<string, string> form)
    {
        form.Add("ssid", settings.Spreadsheet);
        form.Add("pass", settings.Password);
        var watch = Stopwatch.StartNew();
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(settings.Timeout));
        try
        {
            using var answer = await client.PostAsync(settings.Url, new FormUrlEncodedContent(form), patience.Token);
            return answer.IsSuccessStatusCode ? await answer.Content.ReadAsStringAsync(patience.Token)
                : throw fault($"{(int)answer.StatusCode} {answer.ReasonPhrase}");
        }
        catch (HttpRequestException e) { throw fault(e.Message); }
        catch (OperationCanceledException)
        {
            throw new TimeoutException($"[{nameof(SpreadsheetConnection)}] Time out: {watch.Elapsed.TotalSeconds}");
        }

        InvalidOperationException fault(string error)
        {
            double seconds = watch.Elapsed.TotalSeconds;
            return new($"Connection error after {seconds} seconds: {error} {seconds}");
        }
    }
}

sealed class Spreadsheet(SpreadsheetConnection connection)
{
    public Task<string> GetTable(string name) => connection.Create(new() { ["action"] = "GetTableMapped", ["type"] = name });
}
