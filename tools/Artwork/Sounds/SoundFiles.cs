namespace Artwork.Sounds;

/// <summary>Writes every sound as a wave file that bears its name.</summary>
public static class SoundFiles
{
    public static void Draw()
    {
        Directory.CreateDirectory(Files.Assets("sounds"));
        (string Name, Func<Sound> Make)[] sounds = [.. InterfaceSounds.All, .. Ambience.All, .. ToolSounds.All, .. Disasters.All,
            .. Voices.All];
        Parallel.ForEach(sounds, sound => Write(sound.Name, sound.Make().Finish().Samples));
    }

    static void Write(string name, double[] samples)
    {
        using var writer = new BinaryWriter(File.Create(Files.Assets("sounds", name + ".wav")));
        int bytes = samples.Length * 2;
        writer.Write("RIFF"u8);
        writer.Write(36 + bytes);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(Sound.Rate);
        writer.Write(Sound.Rate * 2);
        writer.Write((short)2);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(bytes);
        foreach (double sample in samples) writer.Write((short)Math.Round(sample * short.MaxValue));
    }
}
