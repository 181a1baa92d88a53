using System.Text;
using System.Text.RegularExpressions;

namespace Engine.Hosting;

/// <summary>The one way to save a file: it is written beside the old one, flushed to the disk and then takes its place, so a crash
/// leaves the old file or the new one and never half of one.</summary>
public static partial class SafeFile
{
    public static void Write(string path, string text, bool ownerOnly = false, bool throughCaches = true) =>
        Write(path, Encoding.UTF8.GetBytes(text), ownerOnly, throughCaches);

    /// <param name="ownerOnly">Other users of the machine can't read it.</param>
    /// <param name="throughCaches">Waits for the disk: the file outlives the machine's power, not only the program.</param>
    public static void Write(string path, ReadOnlySpan<byte> bytes, bool ownerOnly = false, bool throughCaches = true)
    {
        path = Path.GetFullPath(path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var beside = $"{path}.{Guid.NewGuid():N}.new";
        try
        {
            var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
            if (ownerOnly && !OperatingSystem.IsWindows())
                options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
            using (var file = new FileStream(beside, options))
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

    /// <summary>Takes a file that can't be read out of the way, so that it can still be looked into, with one line in the log.</summary>
    public static void SetAside(string path, string reason)
    {
        var damaged = path + ".damaged";
        Log.Warning($"{path} can't be read and was set aside as {Path.GetFileName(damaged)}: {reason}");
        try
        {
            File.Move(path, damaged, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Exception(error);
        }
    }

    /// <summary>Removes what writers left behind that were ended in the middle, and that no other run of the program still writes.</summary>
    public static void RemoveLeftovers(string folder, TimeSpan age)
    {
        if (!Directory.Exists(folder))
            return;
        foreach (var file in Directory.EnumerateFiles(folder, "*.new", SearchOption.AllDirectories))
            if (Leftover().IsMatch(file) && DateTime.UtcNow - File.GetLastWriteTimeUtc(file) >= age)
                File.Delete(file);
    }

    [GeneratedRegex(@"\.[0-9a-f]{32}\.new$")]
    private static partial Regex Leftover();
}
