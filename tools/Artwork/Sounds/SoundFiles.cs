using System.Collections.Concurrent;

namespace Artwork.Sounds;

/// <summary>How a sound is made. Frequent sounds have several takes, each in its own file: Pig1, Pig2, Pig3.</summary>
/// <param name="Room">Duration of the reverberation in seconds.</param>
public sealed record Recipe(string Name, int Takes, Func<int, Sound> Make, double Room, double Wet = 0.09);

/// <summary>Makes all sound files. Loops are stereo, all other sounds mono.</summary>
public static class SoundFiles
{
    public static void Draw()
    {
        string folder = Path.GetDirectoryName(Files.Assets("sounds", "all"))!;
        Directory.CreateDirectory(folder);
        foreach (string old in Directory.GetFiles(folder)) File.Delete(old);
        Recipe[] shots = [.. InterfaceSounds.All, .. ToolSounds.All, .. Disasters.All, .. Voices.All];
        var work = new List<Action>();
        // The loops take longest, so they start first
        foreach (var loop in Ambience.All) work.Add(() => WriteLoop(loop));
        foreach (var shot in shots)
            foreach (int take in Enumerable.Range(0, shot.Takes)) work.Add(() => WriteTake(shot, take));
        Parallel.ForEach(Partitioner.Create(work, EnumerablePartitionerOptions.NoBuffering), make => make());
    }

    // The takes of a loop are its left and its right channel
    static void WriteLoop(Recipe loop)
    {
        var ears = ParallelEnumerable.Range(0, loop.Takes).AsOrdered()
            .Select(ear => loop.Make(ear).Room(loop.Room, loop.Wet, ear: ear).Finish());
        Write(loop.Name, [.. ears]);
    }

    static void WriteTake(Recipe shot, int take) =>
        Write(shot.Takes == 1 ? shot.Name : $"{shot.Name}{take + 1}", shot.Make(take).Room(shot.Room, shot.Wet).Finish());

    static void Write(string name, params Sound[] ears) =>
        File.WriteAllBytes(Files.Assets("sounds", name + ".qoa"),
            QoaEncoder.Encode([.. ears.Select(e => e.Samples)], Sound.Rate));
}
