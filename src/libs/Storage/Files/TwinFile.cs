using Engine.Hosting;

namespace Kestro.Libs.IO;

/// <summary>Small files whose loss a player would notice. Each has a copy, which takes its place when it is missing or
/// damaged. The copy lies beside the file, or beside the folder of the game's data if the file is in there.</summary>
public static class TwinFile
{
    /// <summary>Is raised, on any thread, with the path of a file that its copy has replaced.</summary>
    public static event Action<string>? Restored;

    /// <summary>Whether that has happened since the program started.</summary>
    public static bool HasRestored { get; private set; }

    /// <summary>Writes the file and its copy, for its owner's eyes only.</summary>
    public static void Write(string path, string text)
    {
        SafeFile.Write(path, text, ownerOnly: true);
        SafeFile.Write(CopyOf(path), text, ownerOnly: true);
    }

    /// <summary>Writes the file and its copy. If that is impossible, the log says why, and the old ones stay.</summary>
    public static void TryWrite(string path, string text) => Try(() => Write(path, text));

    /// <summary>Writes a file that changes often, and its copy, without waiting for the disk.</summary>
    public static void WriteOften(string path, byte[] bytes)
    {
        FilesUtil.WriteFileBytes(path, bytes);
        FilesUtil.WriteFileBytes(CopyOf(path), bytes);
    }

    /// <summary>Reads the file, or else its copy. Returns null if neither is sound.</summary>
    public static string? Read(string path, Func<string, bool> isSound) =>
        ReadBytes(path, bytes => isSound(TextOf(bytes))) is { } sound ? TextOf(sound) : null;

    /// <inheritdoc cref="Read"/>
    public static byte[]? ReadBytes(string path, Func<byte[], bool> isSound)
    {
        if (TryRead(path) is { } bytes && isSound(bytes))
        {
            // Older versions made no copy, and somebody may have put another file in this place.
            if (TryRead(CopyOf(path))?.AsSpan().SequenceEqual(bytes) != true)
                Try(() => SafeFile.Write(CopyOf(path), bytes, ownerOnly: true));
            return bytes;
        }
        SetAside(path);
        if (TryRead(CopyOf(path)) is not { } copy || !isSound(copy))
        {
            SetAside(CopyOf(path));
            return null;
        }
        Try(() => SafeFile.Write(path, copy, ownerOnly: true));
        Log.Warning($"The copy of {path} has taken its place.");
        HasRestored = true;
        Restored?.Invoke(path);
        return copy;
    }

    /// <summary>Returns the file and its copy, sound or not, as far as they exist.</summary>
    public static IEnumerable<string> ReadBoth(string path) =>
        new[] { path, CopyOf(path) }.Select(TryRead).OfType<byte[]>().Select(TextOf);

    public static void Delete(string path)
    {
        FilesUtil.DeleteFile(CopyOf(path));
        FilesUtil.DeleteFile(path);
    }

    static string CopyOf(string path)
    {
        var gameData = EnginePathsUtil.GameDataPath;
        return path.StartsWith($"{gameData}/", StringComparison.Ordinal)
            ? EnginePathsUtil.GameDataCopiesPath + path[gameData.Length..]
            : $"{path}.good";
    }

    static void SetAside(string path)
    {
        if (File.Exists(path))
            SafeFile.SetAside(path, "it is damaged.");
    }

    static byte[]? TryRead(string path)
    {
        byte[]? bytes = null;
        if (File.Exists(path))
            Try(() => bytes = File.ReadAllBytes(path));
        return bytes;
    }

    static string TextOf(byte[] bytes) => new StreamReader(new MemoryStream(bytes)).ReadToEnd();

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
