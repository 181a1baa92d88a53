using System.Text;
using System.Text.RegularExpressions;

namespace Engine.Hosting;

/// <summary>Saves files safely. A new file is written beside the old one, flushed to the disk, and then moved over it.
/// So after a crash there is either the old file or the new one, and never half of one. Files that only
/// grow are appended to elsewhere.</summary>
public static partial class SafeFile
{
    public static void Write(string path, string text, bool ownerOnly = false, bool throughCaches = true) =>
        Write(path, Encoding.UTF8.GetBytes(text), ownerOnly, throughCaches);

    /// <param name="ownerOnly">When true, other users of the machine can't read the file.</param>
    /// <param name="throughCaches">When true, waits for the disk, so that the file even survives a power
    /// failure.</param>
    public static void Write(string path, ReadOnlySpan<byte> bytes, bool ownerOnly = false, bool throughCaches = true)
    {
        path = Path.GetFullPath(path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var newPath = $"{path}.{Guid.NewGuid():N}.new";
        try
        {
            using (var file = Create(newPath, ownerOnly))
            {
                file.Write(bytes);
                file.Flush(throughCaches);
            }
            File.Move(newPath, path, overwrite: true);
        }
        catch
        {
            File.Delete(newPath);
            throw;
        }
    }

    /// <summary>Creates a file, for programs that write it themselves.</summary>
    /// <param name="ownerOnly">As above.</param>
    public static FileStream Create(string path, bool ownerOnly)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (ownerOnly && !OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return new FileStream(path, options);
    }

    /// <summary>Renames a file that can't be read, so that it can still be examined, and logs that.</summary>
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

    /// <summary>Deletes the unfinished files of runs that were ended while writing. Younger ones may still be in use by
    /// another run.</summary>
    public static void RemoveLeftovers(string folder, TimeSpan age)
    {
        if (!Directory.Exists(folder))
            return;

        // What can't be read or deleted stays. Whoever needs that folder will say so.
        var all = new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = 0 };
        foreach (var file in Directory.EnumerateFiles(folder, "*.new", all))
        {
            if (!Leftover().IsMatch(file) || DateTime.UtcNow - File.GetLastWriteTimeUtc(file) < age)
                continue;
            try
            {
                File.Delete(file);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"An unfinished file stays: {error.Message}");
            }
        }
    }

    [GeneratedRegex(@"\.[0-9a-f]{32}\.new$")]
    private static partial Regex Leftover();
}
