using System.Text;

namespace Engine.Hosting;

/// <summary>The one way to save a file: it is written beside the old one, flushed to the disk and then takes its place, so a crash
/// leaves the old file or the new one and never half of one.</summary>
public static class SafeFile
{
    public static void Write(string path, string text, bool throughCaches = true) => Write(path, Encoding.UTF8.GetBytes(text), throughCaches);

    /// <summary>Waits for the disk, unless it is enough that the file outlives the program and not the machine's power.</summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes, bool throughCaches = true)
    {
        path = Path.GetFullPath(path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var beside = $"{path}.{Guid.NewGuid():N}.new";
        try
        {
            using (var file = new FileStream(beside, FileMode.CreateNew, FileAccess.Write))
            {
                file.Write(bytes);
                file.Flush(throughCaches);
            }
            File.Move(beside, path, overwrite: true);
        }
        catch
        {
            File.Delete(beside);
            throw;
        }
    }
}
