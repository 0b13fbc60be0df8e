using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Tilewake.Tests;

/// <summary>A local server that receives what the game sends.</summary>
public sealed class PostOffice : IDisposable
{
    readonly HttpListener listener;

    public PostOffice()
    {
        while (!TryOpen(out listener)) { }
    }

    public string Address => listener.Prefixes.Single();

    /// <summary>Returns false if another program takes the free port first.</summary>
    static bool TryOpen(out HttpListener listener)
    {
        listener = new() { Prefixes = { $"http://localhost:{FreePort()}/" } };
        try { listener.Start(); }
        catch (HttpListenerException) { return false; }
        return true;
    }

    static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    /// <summary>Waits for the next request and doesn't answer it.</summary>
    public async Task<string> Read() => (await Next()).Text;

    async Task<(HttpListenerContext Call, string Text)> Next()
    {
        // On a busy machine the start of the sender alone can take long
        var call = await listener.GetContextAsync().WaitAsync(TimeSpan.FromMinutes(10));
        return (call, await new StreamReader(call.Request.InputStream).ReadToEndAsync());
    }

    /// <summary>Waits for the next request and answers it.</summary>
    public async Task<(string? Type, string Text)> Receive(int status = 200, string answer = "")
    {
        var (call, text) = await Next();
        call.Response.StatusCode = status;
        call.Response.Close(Encoding.UTF8.GetBytes(answer), willBlock: true);
        return (call.Request.ContentType, text);
    }

    public void Dispose() => listener.Close();
}
