namespace Loom.Frames;

/// <summary>
/// Collects garbage in small portions. The game stands still for as long as a collection takes, and the more has changed since the last one,
/// the longer that is.
/// </summary>
public sealed class Garbage(Clock clock)
{
    const int MuchInFrame = 2 << 10;

    long allocated, frame;

    /// <param name="portion">Does nothing before this many bytes were allocated since the last time.</param>
    public void Collect(int portion)
    {
        long bytes = GC.GetAllocatedBytesForCurrentThread() - allocated;
        if (bytes < portion) return;
        // Frames that allocate much keep most of it. It counts as old after this collection, or the next ones would look through all of it
        // again. Usually only the youngest objects are collected: what counts as old takes memory until a long collection of everything
        bool isMuch = bytes > (clock.Frame - frame) * MuchInFrame;
        GC.Collect(isMuch ? 1 : 0, GCCollectionMode.Default, blocking: false);
        (allocated, frame) = (allocated + bytes, clock.Frame);
    }
}
