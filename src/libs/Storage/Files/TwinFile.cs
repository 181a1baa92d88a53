using System.Runtime.ExceptionServices;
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
    public static void Write(string path, string text) =>
        FilesUtil.Guarded(
            path,
            () =>
            {
                SafeFile.Write(path, text, ownerOnly: true);
                SafeFile.Write(CopyOf(path), text, ownerOnly: true);
            }
        );

    /// <summary>Writes a file that changes often, and its copy, without waiting for the disk.</summary>
    public static void WriteOften(string path, byte[] bytes)
    {
        FilesUtil.WriteFileBytes(path, bytes);
        FilesUtil.WriteFileBytes(CopyOf(path), bytes);
    }

    /// <summary>Reads the file, or else its copy. Returns null if neither is sound. A damaged file is renamed; one that
    /// can't be read now stays, because it may be readable next time.</summary>
    /// <exception cref="IOException">One of them can't be read, and the other isn't sound.</exception>
    /// <exception cref="UnauthorizedAccessException">As above; this user may not read it.</exception>
    public static string? Read(string path, Func<string, bool> isSound) =>
        ReadBytes(path, bytes => isSound(TextOf(bytes))) is { } sound ? TextOf(sound) : null;

    /// <inheritdoc cref="Read"/>
    public static byte[]? ReadBytes(string path, Func<byte[], bool> isSound)
    {
        var bytes = TryRead(path, out var obstacle);
        if (bytes != null && isSound(bytes))
        {
            // The copy may be lost, and somebody may have put another file in this place.
            if (TryRead(CopyOf(path), out _)?.AsSpan().SequenceEqual(bytes) != true)
                Try(() => SafeFile.Write(CopyOf(path), bytes, ownerOnly: true));
            return bytes;
        }
        if (bytes != null)
            SetAside(path);
        var copy = TryRead(CopyOf(path), out var obstacleOfCopy);
        if (copy == null || !isSound(copy))
        {
            if (copy != null)
                SetAside(CopyOf(path));
            (obstacle ?? obstacleOfCopy)?.Throw();
            return null;
        }
        if (obstacle != null)
            return copy;
        Try(() => SafeFile.Write(path, copy, ownerOnly: true));
        Log.Warning($"The copy of {path} has taken its place.");
        HasRestored = true;
        Restored?.Invoke(path);
        return copy;
    }

    /// <summary>Returns the file and its copy, sound or not, as far as they can be read.</summary>
    public static IEnumerable<string> ReadBoth(string path) =>
        new[] { path, CopyOf(path) }.Select(file => TryRead(file, out _)).OfType<byte[]>().Select(TextOf);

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

    static void SetAside(string path) => SafeFile.SetAside(path, "it is damaged.");

    /// <param name="obstacle">Why a file that exists can't be read.</param>
    /// <returns>Null if the file doesn't exist or can't be read.</returns>
    static byte[]? TryRead(string path, out ExceptionDispatchInfo? obstacle)
    {
        obstacle = null;
        if (!File.Exists(path))
            return null;
        try
        {
            return File.ReadAllBytes(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Once(LogLevel.Warning, error.Message);
            obstacle = ExceptionDispatchInfo.Capture(error);
            return null;
        }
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
