/*
 * Sends a game event through the static AnalyticsEvents and Analytics to a local server and
 * compares the message that arrives. A second test checks the borders of the groups into which
 * AnalyticUtils sorts numbers.
 */
using Tilewake.Messages;
using Tilewake.Services;

namespace Tilewake.Tests.Services;

public sealed class AnalyticsTests
{
    sealed class Broken : IAnalyticWrapper
    {
        public void Event(string key, IReadOnlyDictionary<string, object> parameters) => throw new InvalidOperationException();
    }

    [Fact]
    public async Task Events_reach_the_publisher_whoever_else_fails_to_hear_them()
    {
        using var server = new PostOffice();
        using var sdk = new SdkAnalyticWrapper(new(server.Address), new("", 1) { Version = "1.2.3" });
        // Broken stands first, so its exception would keep the event from the sdk if Analytics let
        // it through.
        _ = new Analytics([new Broken(), sdk]);
        AnalyticsEvents.WatchAdForUnlockSlot(2, 1);
        string message = (await server.Receive()).Text;
        // AnalyticsEvents is static and outlives this test, so an Analytics without wrappers takes
        // over before the sdk is disposed.
        _ = new Analytics([]);
        Assert.Equal("""{"event":"ad.video.unlock","version":"1.2.3","parameters":{"WorldSlots":{"Slot_2":1}}}""", message);
    }

    [Fact]
    public void Numbers_are_counted_in_groups()
    {
        // The values lie on the borders: 299 still belongs to 200-299, 300 opens the last group,
        // and 0 falls into the lowest one.
        Assert.Equal(["1-4", "5-9", "200-299", "300+"], new[] { 0, 5, 299, 300 }.Select(AnalyticUtils.Get1To300Delay));
        Assert.Equal(["0-4", "20-29"], new[] { 4, 29 }.Select(AnalyticUtils.Get0To300Delay));
        Assert.Equal(["0-1", "2-4", "20-49", "50+"], new[] { 1, 2, 49, 50 }.Select(AnalyticUtils.Get0To50Delay));
        // A share below zero counts as the lowest group, and a full 1 shares the last one with
        // 0.96.
        Assert.Equal(["0-9%", "10-19%", "90-100%", "90-100%"], new[] { -1, 0.12f, 0.96f, 1 }.Select(AnalyticUtils.GetPercentsDelay));
    }
}
