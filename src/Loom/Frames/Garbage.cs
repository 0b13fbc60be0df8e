namespace Loom.Frames;

/// <summary>
/// Collects garbage in small portions. The game stands still for as long as a collection takes, and that is longer the more has changed
/// since the last one.
/// </summary>
public sealed class Garbage
{
    long allocated;

    /// <param name="portion">Does nothing before this many bytes were allocated since the last time.</param>
    public void Collect(int portion)
    {
        long now = GC.GetAllocatedBytesForCurrentThread();
        if (now - allocated < portion) return;
        // Without compacting, the room between the few objects that survive would stay unused for hours
        GC.Collect(1, GCCollectionMode.Forced, blocking: true, compacting: true);
        allocated = now;
    }
}
