using System.Net.Http.Headers;

namespace Tilewake.Services;

/// <summary>Posts to a server of whoever publishes the game. What does not arrive is lost: to log that would only make more of it.</summary>
/// <param name="url">Without one nothing leaves the player's machine.</param>
sealed class Outbox(string url) : IDisposable
{
    readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(20) };

    public bool IsOpen => url != "";

    public void Post(string text, string type) => Task.Run(async () =>
    {
        try { using var answer = await client.PostAsync(url, new StringContent(text, new MediaTypeHeaderValue(type))); }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException or ObjectDisposedException) { }
    });

    public void Dispose() => client.Dispose();
}
