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
        File.WriteAllText(fileInfo.FullName, data);
    }
}
