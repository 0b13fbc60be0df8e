/*
 * Ready-made messages, built once when the class is first used and then fired as they are, as
 * CrashChecker does with AutoSaveStopped. They hold localization keys instead of text, so
 * translation is left to the label that shows them.
 */
namespace Tilewake.Messages;

/// <summary>Messages to the player about problems with worlds and files.</summary>
static class ErrorTexts
{
    /// <summary>
    /// Closed and Confirmed stay null in these shared values, so they are plain messages and not
    /// questions. A caller that needs a callback can make a copy using "with".
    /// </summary>
    public static readonly SignalOpenErrorWindow
        LoadingFailed = About("message.loading.failed"),
        StartFailed = About("message.start.failed"),
        SaveFailed = About("message.save.failed"),
        SlotFailed = About("message.slot.failed"),
        Damaged = About("message.world.damaged"),
        Unreadable = About("message.world.unreadable"),
        OlderLoaded = About("message.world.older"),
        Newer = About("message.world.newer"),
        OlderThanNewer = About("message.world.newer.older"),
        NewerReturned = About("message.world.newer.returned", title: "worlds.title"),
        NewerWaits = About("message.world.newer.waits", title: "worlds.title"),
        NewerDamaged = About("message.world.newer.damaged", title: "worlds.title"),
        SlotNewer = About("message.slot.newer", title: "worlds.title"),
        SlotClosed = About("message.slot.closed"),
        WorldClosed = About("message.world.closed"),
        FilesClosed = About("message.files.closed"),
        CoinsLost = About("message.coins.lost"),
        OtherReturned = About("message.world.returned"),
        AutoSaveStopped = About("message.autosave.stopped");

    /// <summary>
    /// About("message.save.failed") gives the title "#text.error" and the message
    /// "#message.save.failed". Without the "#", IsLocalizationPattern would take the key for
    /// ordinary text.
    /// </summary>
    static SignalOpenErrorWindow About(string message, string title = "text.error") =>
        new(StringUtils.ToLocalizationPattern(title), StringUtils.ToLocalizationPattern(message));
}
