sealed record GeneratedFile(FileInfo FileInfo, string FileData);

static class GeneratorSerializer
{
    public static void Save(IEnumerable<GeneratedFile> files)
    {
        foreach (var file in files) SaveToFile(file.FileInfo, file.FileData);
    }

    public static void SaveToFile(FileInfo fileInfo, string data)
    {
        fileInfo.Directory!.Create();
        // The text goes into a temporary file first. Otherwise an interrupted write would leave a damaged table
        string next = fileInfo.FullName + ".tmp";
        try
        {
            File.WriteAllText(next, data);
            File.Move(next, fileInfo.FullName, overwrite: true);
        }
        finally { File.Delete(next); }
    }
}
