using System.Runtime.InteropServices;

namespace Tilewake.Services;

/// <summary>The language of the player's desktop. .NET does not know it, because the game runs with InvariantGlobalization.</summary>
static unsafe class SystemLanguage
{
    const string CoreFoundation = "/System/Library/Frameworks/CoreFoundation.framework/CoreFoundation";
    const int LongestName = 85;
    const uint Utf8 = 0x08000100;

    /// <returns>The name of a locale, as the system writes it: "de-DE", "pt_PT.UTF-8", "uk". Empty when it has none.</returns>
    public static string Find() => OperatingSystem.IsWindows() ? OfWindows() : OperatingSystem.IsMacOS() ? OfMac() : OfEnvironment();

    static string OfWindows()
    {
        char* name = stackalloc char[LongestName];
        int length = LCIDToLocaleName(GetUserDefaultUILanguage(), name, LongestName, 0);
        return new(name, 0, Math.Max(0, length - 1));
    }

    // On macOS, programs that are not started from a terminal have no LANG
    static string OfMac()
    {
        nint languages = CFLocaleCopyPreferredLanguages();
        if (languages == 0) return "";
        byte* name = stackalloc byte[LongestName];
        bool isFound = CFArrayGetCount(languages) > 0
            && CFStringGetCString(CFArrayGetValueAtIndex(languages, 0), name, LongestName, Utf8) != 0;
        CFRelease(languages);
        return isFound ? Marshal.PtrToStringUTF8((nint)name)! : "";
    }

    static string OfEnvironment()
    {
        // The first one that is set overrules the others
        foreach (string variable in (ReadOnlySpan<string>)["LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG"])
            if (Environment.GetEnvironmentVariable(variable) is { Length: > 0 } name) return name;
        return "";
    }

    [DllImport("kernel32")] static extern ushort GetUserDefaultUILanguage();
    [DllImport("kernel32")] static extern int LCIDToLocaleName(uint locale, char* name, int size, uint flags);
    [DllImport(CoreFoundation)] static extern nint CFLocaleCopyPreferredLanguages();
    [DllImport(CoreFoundation)] static extern nint CFArrayGetCount(nint array);
    [DllImport(CoreFoundation)] static extern nint CFArrayGetValueAtIndex(nint array, nint index);
    [DllImport(CoreFoundation)] static extern byte CFStringGetCString(nint text, byte* buffer, nint size, uint encoding);
    [DllImport(CoreFoundation)] static extern void CFRelease(nint thing);
}
