using System.ComponentModel;
using System.Diagnostics;
using Serilog;

namespace Loom.Frames;

/// <summary>Pages of the web, which the player's own browser shows.</summary>
public static class WebPage
{
    public static bool IsAddress(string text) =>
        Uri.TryCreate(text, UriKind.Absolute, out var address) && address.Scheme is "http" or "https";

    /// <summary>Hands an address to the desktop as it is; no command shell interprets it.</summary>
    public static void Open(string address)
    {
        if (!IsAddress(address)) throw new ArgumentException($"[WebPage] {address} is no web address");
        try { Process.Start(new ProcessStartInfo(new Uri(address).AbsoluteUri) { UseShellExecute = true })?.Dispose(); }
        catch (Win32Exception e) { Log.Warning(e, "[WebPage] There is no browser for {Address}", address); }
    }
}
