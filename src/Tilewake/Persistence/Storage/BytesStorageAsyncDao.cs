namespace Tilewake.Persistence;

/// <summary>A file of bytes that is written in the background, with the one before it as its backup.</summary>
public sealed class BytesStorageAsyncDao(GameOptions options, string filename, FileWriter writer)
{
    readonly string path = Path.Combine(options.DataFolder, filename);

    public bool Exists() => File.Exists(path);

    /// <param name="bytes">Must stay as they are until then.</param>
    /// <param name="completed">Runs on the main thread, with the fault or nothing.</param>
    public void Save(ReadOnlyMemory<byte> bytes, Action<Exception?> completed) => writer.Write(path, bytes, completed);

    /// <summary>Waits for all writes that are on their way.</summary>
    public void Flush() => writer.Flush();

    public byte[] Load() => File.ReadAllBytes(path);

    /// <summary>Deletes it behind all writes that are on their way, so that none of them brings it back. Its backup stays.</summary>
    public void Remove()
    {
        writer.Delete(path);
        writer.Flush();
    }

    /// <summary>Puts a file aside that cannot be used; its backup takes its place.</summary>
    public void StepBack() => FileUtils.StepBack(path);

    public override string ToString() => filename;
}
