using System.Net.Http.Headers;

namespace Tilewake.Services;

/// <summary>
/// Posts messages to a server of the publisher, one after the other. If a message can't be delivered, it is lost: logging that would only
/// make more messages. New messages are also dropped while too many are waiting.
/// </summary>
/// <param name="url">If it is empty, nothing leaves the player's machine.</param>
/// <param name="type">The media type of the messages.</param>
sealed class Outbox(string url, string type) : IDisposable
{
    const int MostWaiting = 100;

    readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(20) };
    readonly Queue<Func<string?>> waiting = [];            // only used within lock (waiting)
    Task sending = Task.CompletedTask, urgent = Task.CompletedTask;
    bool isSending;

    public bool IsOpen => url != "";

    /// <param name="write">Makes the message, on another thread; null sends nothing.</param>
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

    /// <summary>Posts a message without waiting for the others.</summary>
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
        catch (Exception) { }       // The message is lost
    }

    public void Dispose() => client.Dispose();
}
