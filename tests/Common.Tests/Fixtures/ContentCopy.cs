using Engine.Content;

namespace Pexa.Tests;

/// <summary>A copy of a part of the game's content, which a test may damage.</summary>
sealed class ContentCopy : IDisposable
{
    public ContentFolder Folder { get; } = new(Directory.CreateTempSubdirectory("content").FullName);

    public ContentCopy(params string[] parts)
    {
        var source = ContentFolder.Find();
        foreach (var part in parts)
            if (source.Exists(part))
                File.Copy(source.PathOf(part), Folder.PathOf(part));
            else
                foreach (var file in Directory.EnumerateFiles(source.PathOf(part), "*", SearchOption.AllDirectories))
                    Write(Path.GetRelativePath(source.Root, file), File.ReadAllText(file));
    }

    public void Write(string name, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Folder.PathOf(name))!);
        File.WriteAllText(Folder.PathOf(name), text);
    }

    public void Dispose() => Directory.Delete(Folder.Root, true);
}
