static class Folders
{
    /// <summary>Makes a copy that can be changed. The caller must delete it.</summary>
    public static DirectoryInfo Copy(string folder)
    {
        var copy = Directory.CreateTempSubdirectory("shaders");
        foreach (string file in Directory.GetFiles(folder)) File.Copy(file, Path.Combine(copy.FullName, Path.GetFileName(file)));
        return copy;
    }
}
