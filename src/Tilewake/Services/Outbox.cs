using System.Net.Http.Headers;

namespace Tilewake.Services;

/// <summary>
/// Posts to a server of whoever publishes the game, one letter after the other. What does not arrive is lost: to log that would only
/// make more of it. The same goes for new letters while many wait for a server that does not answer.
/// </summary>
/// <param name="url">Without one nothing leaves the player's machine.</param>
/// <param name="type">Of the content, as the server expects it.</param>
sealed class Outbox(string url, string type) : IDisposable
{
    const int MostWaiting = 100;

    readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(20) };
    readonly Queue<Func<string?>> waiting = [];            // locked
    Task sending = Task.CompletedTask, urgent = Task.CompletedTask;
    bool isSending;

    public bool IsOpen => url != "";

    /// <param name="write">Runs on another thread; a letter without text is not sent.</param>
    public void Post(Func<string?> write)
    {
        lock (waiting)
        {
            if (waiting.Count >= MostWaiting) return;
            waiting.Enqueue(write);
            if (isSending) return;
            isSending = true;
            sending = Task.Run(SendAll);
        }
    }

    /// <summary>Posts a letter that waits for no other.</summary>
    public void PostAtOnce(Func<string?> write) => urgent = Task.Run(() => Send(write));

    /// <summary>Waits until everything has arrived, but no longer than this.</summary>
    public void Flush(TimeSpan patience) => Task.WaitAll([sending, urgent], patience);

    async Task SendAll()
    {
        while (true)
        {
            Func<string?>? next;
            lock (waiting)
            {
                isSending = waiting.TryDequeue(out next);
                if (!isSending) return;
            }
            await Send(next!);
        }
    }

    async Task Send(Func<string?> write)
    {
        try
        {
            if (write() is not { } text) return;
            using var letter = new StringContent(text, new MediaTypeHeaderValue(type));
            using var answer = await client.PostAsync(url, letter);
        }
        catch (Exception) { }       // Lost
    }

    public void Dispose() => client.Dispose();
}
