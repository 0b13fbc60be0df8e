/*
 * Checks the collections and helpers that the game builds on: queue, bits, counters, sorting,
 * removal, parallel jobs and weighted drawing. Each test makes its own objects and compares exact
 * contents, so the order of elements is part of what is checked. The last test runs several of
 * them together as one frame and demands that a warmed-up frame allocates nothing.
 */
namespace Tilewake.Tests.Foundation;

public class CollectionTests
{
    [Fact]
    public void A_queue_holds_each_item_once_and_drops_it_from_anywhere()
    {
        var queue = new HashQueue<string>();
        // Enqueue answers whether the item was new, so the second "a" gives false and keeps its
        // first place.
        Assert.Equal([true, true, false, true], new[] { "a", "b", "a", "c" }.Select(queue.Enqueue));
        Assert.True(queue.Remove("b"));
        Assert.False(queue.Remove("b"));
        // Once removed, "b" may come in again, but it goes to the end.
        Assert.True(queue.Enqueue("b"));
        Assert.Equal(["a", "c", "b"], queue);
        Assert.Equal(["a", "c", "b"], [queue.Dequeue(), queue.Dequeue(), queue.Dequeue()]);
        Assert.Throws<InvalidOperationException>(() => queue.Dequeue());
    }

    [Fact]
    public void Flags_are_counted_by_whole_words()
    {
        // 33 flags need two words of 32, so the count of unset bits is 64 and includes the 31 that
        // no flag uses.
        var bits = new Bits(33);
        Assert.Equal((33, 64, 0), (bits.Count, bits.GetBitsCount(false), bits.GetBitsCount(true)));
        // Flag 31 is the sign bit of the first word, which makes it int.MinValue, and flag 32 is
        // the lowest bit of the second, which makes it 1.
        bits.Set(31, true);
        bits.Set(32, true);
        bits.Set(0, true);
        bits.Set(0, false);
        Assert.Equal([31, 32], bits.Where(b => b.Value).Select(b => b.Index));
        Assert.Equal([int.MinValue, 1], bits.GetArray());
        Assert.Equal(0, new Bits(0).GetBitsCount(false));
    }

    [Fact]
    public void Members_of_any_size_are_counted()
    {
        var counter = new EnumCounter<ETileType>();
        var last = EnumUtils.GetLast<ETileType>();
        // Each call returns the count from before its change: 0, 1, then 2, which leaves 1.
        Assert.Equal((0, 1, 2), (counter.Increment(last), counter.Increment(last), counter.Decrement(last)));
        Assert.Equal((1, 0), (counter.Get(last), counter.Get(ETileType.Plain)));
    }

    [Fact]
    public void Sorting_and_removing_work_in_place()
    {
        // The fixed seed repeats the same list on each run, and 200 numbers below 50 are sure to
        // hold duplicates.
        var random = new Random(7);
        var list = Enumerable.Range(0, 200).Select(_ => random.Next(50)).ToList();
        var expected = list.Order().ToList();
        list.MinHeapSort();
        Assert.Equal(expected, list);
        list.MaxHeapSort();
        expected.Reverse();
        Assert.Equal(expected, list);

        List<int> numbers = [1, 2, 3, 4, 5];
        // The last element fills each gap, so order is lost: 5 takes the place of 2, then 4 stands
        // last and just drops off, leaving 1, 5, 3.
        Assert.Equal(2, numbers.RemoveWithSwap(n => n % 2 == 0));
        Assert.Equal([1, 5, 3], numbers);
        Assert.True(numbers.RemoveWithSwapFirst(n => n == 1));
        Assert.Equal([3, 5], numbers);
    }

    [Fact]
    public void A_search_from_the_middle_goes_round_the_end()
    {
        string[] letters = ["a", "b", "c"];
        string seen = "";
        // The predicate records each letter it is shown and accepts the third, so starting at
        // index 2 it sees c, a, b.
        Assert.Equal("b", letters.FindFromRandomIndex(2, letter => (seen += letter).Length == 3));
        Assert.Equal("cab", seen);
        Assert.True(new[] { "Ann", "Bob", "Ada", "Ben" }.HasDuplicates(name => name[0], out string? duplicate));
        // The item reported is the one that repeats a key, not the one that had it first.
        Assert.Equal("Ada", duplicate);
    }

    [Fact]
    public void A_resized_list_shows_nothing_old()
    {
        List<int> list = new(8) { 1, 2, 3, 4 };
        // Shrinking to 2 and growing to 4 must give zeros in place of the old 3 and 4. Size 9 is
        // above the capacity of 8 and is refused with the list unchanged.
        NativeUtils.ResizeList(list, 2);
        NativeUtils.ResizeList(list, 4);
        Assert.Equal([1, 2, 0, 0], list);
        Assert.Throws<ArgumentException>("size", () => NativeUtils.ResizeList(list, 9));
        Assert.Equal(4, list.Count);
    }

    [Fact]
    public void Parallel_work_gets_each_number_once()
    {
        var counter = new NativeCounter();
        List<int> numbers = [.. Enumerable.Range(0, 100_000)];
        var job = new JobData<int, (int Number, int Turn)>(numbers);
        int[] read = NativeUtils.ExtractArrayFromList(numbers);
        // Each number equals its index, so the sum is twice the index. Threads finish in any
        // order, which is why both results are sorted before they are compared.
        System.Threading.Tasks.Parallel.For(0, numbers.Count, i => job.Put((job.Get(i) + read[i], counter.Increment())));
        Assert.Equal(numbers.Count, counter.Count);
        Assert.Equal(numbers.Select(n => n + 1), job.GetResult().Select(result => result.Turn).Order());
        Assert.Equal(numbers.Select(n => n * 2), job.GetResult().Select(result => result.Number).Order());
    }

    [Fact]
    public void Entries_keep_their_places_and_a_missing_one_is_nothing()
    {
        var sounds = new Tilewake.Foundation.OrderedDictionary<string, string>(new Dictionary<string, string?> { ["pig"] = "oink" });
        sounds["wolf"] = "howl";
        sounds["bear"] = "growl";
        // Writing to a key that exists changes the value in place, whereas Add with such a key
        // throws.
        sounds["wolf"] = "bark";
        Assert.Null(sounds["fish"]);
        Assert.Equal(["oink", "bark", "growl"], sounds.Values);
        sounds.RemoveAt(0);
        Assert.Equal(KeyValuePair.Create<string, string?>("wolf", "bark"), sounds.GetAt(0));
        Assert.Throws<ArgumentException>(() => sounds.Add("wolf", ""));
    }

    /// <summary>
    /// MaxWeight is a running total, so the third item, with the same 5 as the second, has no share
    /// of its own. The first total above the drawn number wins: 4 gives index 1, and 5 passes over
    /// both fives to index 3.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(4, 1)]
    [InlineData(5, 3)]
    [InlineData(8, 3)]
    public void What_has_no_weight_is_never_drawn(int drawn, int index) =>
        Assert.Equal(index, new Fixed(drawn).GetWeightedRandomIndex(new Weight[] { new(0), new(5), new(5), new(9) }));

    readonly record struct Weight(int MaxWeight) : ICacheWeighted;

    /// <summary>
    /// Ignores the limits it is given, so the test alone decides what is drawn.
    /// </summary>
    sealed class Fixed(int value) : IRandomProvider
    {
        public float Value => value;
        public int Range(int min, int max) => value;
        public int Range(int max) => value;
        public short Range(short max) => (short)value;
        public float Range(float min, float max) => value;
        public float Range(float max) => value;
        public Vector2 GetVector2() => default;
    }

    [Fact]
    public void Nothing_is_allocated_once_it_runs()
    {
        var queue = new HashQueue<Uid>(Uid.EqualityComparer.Instance);
        var counter = new EnumCounter<ETileType>();
        var pool = new SimpleMemoryPool<object>();
        var holder = new EventHolder<int>().Add(_ => { }).Add(_ => { });
        var completable = new Completable();
        // Made once outside the frame, as a new delegate in each round would count as an
        // allocation.
        Action action = () => { };

        void frame()
        {
            using var numbers = ListPool<int>.Instance.Obtain();
            for (int i = 0; i < 100; i++)
            {
                // Gives distinct numbers out of order, since 101 is prime, so the sort has work to
                // do.
                numbers.List.Add(i * 37 % 101);
                queue.Enqueue((Uid)(i + 1));
                counter.Increment(ETileType.Plain);
                completable.Subscribe(action);
            }
            numbers.List.MaxHeapSort();
            numbers.List.RemoveWithSwap(n => n > 50);
            while (queue.Count > 0) queue.Dequeue();
            pool.Despawn(pool.Spawn());
            holder.Invoke(1);
            completable.Invoke();
        }

        // The first rounds let buffers grow and pools fill, so only the steady state is measured.
        for (int i = 0; i < 3; i++) frame();
        // Counts this thread only, so work on other threads does not disturb the result.
        long before = GC.GetAllocatedBytesForCurrentThread();
        frame();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
