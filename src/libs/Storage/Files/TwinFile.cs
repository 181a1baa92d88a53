using Engine.Hosting;

namespace Kestro.Libs.IO;

/// <summary>Small files without which players would be locked out of what they own. Each has a copy beside it, which
/// takes its place when it is missing or damaged.</summary>
public static class TwinFile
{
    /// <summary>Is raised, on any thread, with the path of a file that its copy has replaced.</summary>
    public static event Action<string>? Restored;

    /// <summary>Writes the file and its copy, for its owner's eyes only.</summary>
    public static void Write(string path, string text)
    {
        SafeFile.Write(path, text, ownerOnly: true);
        SafeFile.Write(CopyOf(path), text, ownerOnly: true);
    }

    /// <summary>Reads the file, or else its copy. Returns null if neither is sound.</summary>
    public static string? Read(string path, Func<string, bool> isSound)
    {
        if (TryRead(path) is { } text && isSound(text))
        {
            // Older versions made no copy.
            if (!File.Exists(CopyOf(path)))
                Try(() => SafeFile.Write(CopyOf(path), text, ownerOnly: true));
            return text;
        }
        if (File.Exists(path))
            SafeFile.SetAside(path, "it is damaged.");
        if (TryRead(CopyOf(path)) is not { } copy || !isSound(copy))
            return null;
        Try(() => SafeFile.Write(path, copy, ownerOnly: true));
        Log.Warning($"The copy of {path} has taken its place.");
        Restored?.Invoke(path);
        return copy;
    }

    /// <summary>Returns the file and its copy, sound or not, as far as they exist.</summary>
    public static IEnumerable<string> ReadBoth(string path) =>
        new[] { path, CopyOf(path) }.Select(TryRead).OfType<string>();

    public static void Delete(string path)
    {
        FilesUtil.DeleteFile(CopyOf(path));
        FilesUtil.DeleteFile(path);
    }

    static string CopyOf(string path) => $"{path}.good";

    static string? TryRead(string path)
    {
        string? text = null;
        if (File.Exists(path))
            Try(() => text = File.ReadAllText(path));
        return text;
    }

    static void Try(Action work)
    {
        try
        {
            work();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning(error.Message);
        }
    }
}
