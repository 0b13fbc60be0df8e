using Loom.Audio;

namespace Loom.Tests.Audio;

public sealed class ClipTests
{
    // A file in the QOA format: two frames with 30,000 and 14,100 samples, at 22,050 samples a second
    static readonly byte[] whole = [.. "qoaf"u8, 0, 0, 0xac, 0x44, .. Frame(30_000), .. Frame(14_100)];

    static byte[] Frame(int samples) => [1, 0, 0x56, 0x22, (byte)(samples >> 8), (byte)samples, 0, 40, .. new byte[32]];

    /// <summary>A damaged file has no length, and is never given to a loudspeaker.</summary>
    [Fact]
    public void Only_a_whole_file_has_a_length()
    {
        string file = Path.GetTempFileName();
        float length(byte[] bytes)
        {
            File.WriteAllBytes(file, bytes);
            return new Clip("test", file).Seconds;
        }
        Assert.Equal(2, length(whole));
        for (int end = 0; end < whole.Length; end++) Assert.Equal(0, length(whole[..end]));
        byte[] damaged = [.. whole];
        damaged[50] ^= 1;
        Assert.Equal(0, length(damaged));
        File.Delete(file);
        Assert.Equal(0, new Clip("test", file).Seconds);
    }
}
