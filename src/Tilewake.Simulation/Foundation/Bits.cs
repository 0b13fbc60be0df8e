/*
 * Packs flags into ints, 32 to a word. One constructor allocates the words for a number of flags;
 * the other keeps the caller's array, and GetArray hands out the array itself, so a change made
 * through either reference shows in the other. Get and Set address single flags, while counting
 * and enumeration run over whole words.
 */
using System.Collections;

namespace Tilewake.Foundation;

public interface IReadOnlyBits
{
    int Count { get; }
    bool Get(int index);
    int GetBitsCount(bool value);
}

/// <summary>A fixed number of flags in 32-bit words (a bit set). Saved worlds contain these words as they are.</summary>
public sealed class Bits : IReadOnlyBits, IEnumerable<Bits.BitValue>
{
    public readonly record struct BitValue(int Index, bool Value);

    public const int INT_BIT_SIZE = 32;

    readonly int[] bits;

    public Bits(int bits)
    {
        this.bits = new int[GetArrayLength(bits)];
        Count = bits;
    }

    public Bits(int[] words)
    {
        bits = words;
        Count = words.Length * INT_BIT_SIZE;
    }

    public int Count { get; }

    /// <summary>
    /// Rounds up to whole words: 32 flags need 1, 33 need 2.
    /// </summary>
    public static int GetArrayLength(int n) => n > 0 ? (n - 1) / INT_BIT_SIZE + 1 : 0;
    public static int HammingWeight(int word) => BitOperations.PopCount((uint)word);

    /// <summary>
    /// An int shift uses just the low five bits of its count, so index needs no masking: flag 37 is
    /// bit 5 of word 1.
    /// </summary>
    public bool Get(int index) => (bits[index >> 5] >> index & 1) != 0;

    public void Set(int index, bool value)
    {
        if (value) bits[index >> 5] |= 1 << index;
        else bits[index >> 5] &= ~(1 << index);
    }

    public void SetAll(bool value) => Array.Fill(bits, value ? -1 : 0);
    public void Clear() => Array.Clear(bits);
    public int[] GetArray() => bits;

    /// <summary>Counts whole words, the spare flags of the last one included.</summary>
    public int GetBitsCount(bool value)
    {
        int set = 0;
        foreach (int word in bits) set += HammingWeight(word);
        return value ? set : bits.Length * INT_BIT_SIZE - set;
    }

    public IEnumerator<BitValue> GetEnumerator()
    {
        for (int i = 0; i < bits.Length * INT_BIT_SIZE; i++) yield return new(i, Get(i));
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
