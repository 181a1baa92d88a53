/*
 * Reads, writes and copies whole files, and opens streams and writers for callers. The text and
 * byte writers run inside Guarded, which creates the folder, runs the write, and on a full disk
 * raises OnDiskFullError before it rethrows. Replacing a file is left to SafeFile, while appending
 * goes directly to File. CreateTextWriter and CreateStreamWriter create the folder too, but errors
 * in later writes reach the caller without that event. Paths pass through Checked, which only
 * logs.
 */
using System.Text;
using Engine.Hosting;
using Kestro.Utils;

namespace Kestro.Libs.IO;

public enum WriteMode
{
    Create,
    Append,
}

/// <summary>File operations of the libraries. Missing folders are created. A file that is written as a whole is never
/// left half-written. Writes don't wait for the physical disk. If the disk is full, <see cref="OnDiskFullError"/> is
/// raised before the exception is thrown.</summary>
public static partial class FilesUtil
{
    public const int DEFAULT_FILE_STREAM_BUFFER_SIZE = 4096;
    /// <summary>
    /// A path of 255 characters passes without a message; one of 256 is logged.
    /// </summary>
    const int LongestPath = 255,
        CopyBuffer = 81920;
    /// <summary>
    /// Has no byte order mark, so a file that an append creates begins with the text itself.
    /// </summary>
    static readonly UTF8Encoding Utf8 = new(false);

    public static event Action? OnDiskFullError;

    public static bool IsReady => true;

    /// <summary>Logs an error if a path is too long for some systems.</summary>
    public static void CheckPathLength(string? path)
    {
        if (path?.Length > LongestPath)
            Log.Error($"The path is longer than 255 characters: {path}");
    }

    /// <summary>Raises <see cref="OnDiskFullError"/> if the exception means a full disk. It doesn't throw.</summary>
    public static bool CheckAndThrowDiskFullError(Exception exception)
    {
        if (!exception.IsDiskFull())
            return false;
        // Runs on the thread that made the failed write, before the caller of that write sees the
        // exception.
        OnDiskFullError.InvokeSafe();
        return true;
    }

    public static bool IsFileExists(string path) => File.Exists(Checked(path));

    public static bool IsDirectoryExists(string path) => Directory.Exists(Checked(path));

    /// <summary>
    /// Tries to open the file without sharing it, which fails while another handle is in conflict
    /// with that. The answer holds only for that moment, so a later open can still fail.
    /// </summary>
    public static bool IsFileLocked(string path)
    {
        try
        {
            using var file = new FileStream(Checked(path), FileMode.Open, FileAccess.Read, FileShare.None);
            return false;
        }
        catch (FileNotFoundException)
        {
            // FileNotFoundException derives from IOException, so it must be caught first;
            // otherwise a file that isn't found would count as locked.
            return false;
        }
        catch (IOException)
        {
            return true;
        }
    }

    /// <summary>
    /// Null means that the file is missing; an empty file gives an empty text.
    /// </summary>
    public static string? ReadFileText(string path) => IsFileExists(path) ? File.ReadAllText(path) : null;

    public static byte[]? ReadFileBytes(string path) => IsFileExists(path) ? File.ReadAllBytes(path) : null;

    public static string[]? ReadFileLines(string path) => IsFileExists(path) ? File.ReadAllLines(path) : null;

    /// <summary>
    /// A missing file gives a default segment, whose Array is null. An empty file gives a segment
    /// with an array and a Count of 0.
    /// </summary>
    public static ArraySegment<byte> ReadFileArraySegment(string path) =>
        ReadFileBytes(path) is { } bytes ? new(bytes) : default;

    /// <summary>Reads a file, which must exist.</summary>
    public static bool ReadSaveData(string path, out byte[] bytes)
    {
        bytes = File.ReadAllBytes(path);
        return true;
    }

    public static void WriteFileText(string path, string content) => AppendFileText(path, content, true);

    public static void AppendFileText(string path, string content, bool isReplace) =>
        Guarded(
            path,
            () =>
            {
                if (isReplace)
                    SafeFile.Write(path, content, throughCaches: false);
                else
                    File.AppendAllText(path, content, Utf8);
            }
        );

    public static void WriteFileBytes(string path, byte[] bytes) => WriteFileBytes(path, new ArraySegment<byte>(bytes));

    public static void WriteFileBytes(string path, ArraySegment<byte> bytes) =>
        Guarded(path, () => SafeFile.Write(path, bytes, throughCaches: false));

    /// <summary>
    /// True is the only result; a failure shows itself as an exception. Any mode but Append
    /// replaces the whole file.
    /// </summary>
    public static bool WriteSaveData(string path, byte[] bytes, WriteMode mode)
    {
        if (mode == WriteMode.Append)
            File.AppendAllBytes(path, bytes);
        else
            SafeFile.Write(path, bytes);
        return true;
    }

    /// <summary>Writes something into the folder of a path.</summary>
    internal static void Guarded(string path, Action write)
    {
        // Comes before the write, because neither File nor FileStream creates missing folders.
        CreateFolderOf(Checked(path));
        try
        {
            write();
        }
        catch (Exception error)
        {
            // The result isn't needed, since the exception goes on to the caller either way, with
            // its stack trace kept.
            CheckAndThrowDiskFullError(error);
            throw;
        }
    }

    /// <summary>
    /// The caller owns the writer and must dispose it, or buffered text is lost.
    /// </summary>
    public static StreamWriter CreateTextWriter(string path, bool append)
    {
        CreateFolderOf(Checked(path));
        // Unlike Utf8, this encoding puts a byte order mark at the start of a new or overwritten
        // file.
        return new StreamWriter(path, append, Encoding.UTF8);
    }

    /// <summary>
    /// Even without an action, the file is created, or emptied if append is false.
    /// </summary>
    public static void CreateTextWriter(string path, Action<StreamWriter>? action, bool append)
    {
        using var writer = CreateTextWriter(path, append);
        action?.Invoke(writer);
    }

    public static FileStream CreateStreamWriter(
        string path,
        FileMode mode,
        FileAccess access,
        FileShare share,
        int bufferSize,
        bool useAsync
    )
    {
        CreateFolderOf(Checked(path));
        return new FileStream(path, mode, access, share, bufferSize, useAsync);
    }

    /// <summary>
    /// FileMode.Append is only allowed with write access; FileStream throws if reading is requested
    /// too.
    /// </summary>
    public static FileStream AppendStreamWriter(string path, int bufferSize, bool useAsync, FileShare share) =>
        CreateStreamWriter(path, FileMode.Append, FileAccess.Write, share, bufferSize, useAsync);

    /// <summary>Writes a stream over the beginning of a file. The rest of a longer file is kept.</summary>
    public static void WriteToFile(this Stream source, string path, byte[]? buffer = null)
    {
        using var file = CreateStreamWriter(
            path,
            FileMode.OpenOrCreate,
            FileAccess.Write,
            FileShare.Read,
            DEFAULT_FILE_STREAM_BUFFER_SIZE,
            false
        );
        CopyTo(source, file, buffer, CopyBuffer);
    }

    /// <summary>
    /// A given buffer sets the size of the chunks, and bufferSize is then ignored. With 81920
    /// bytes, a file of 200000 is copied as 81920, 81920 and 36160 if each read fills the buffer.
    /// </summary>
    public static void CopyTo(Stream source, Stream destination, byte[]? buffer, int bufferSize)
    {
        buffer ??= new byte[bufferSize];
        // A read may fill only a part of the buffer, so just that part is written; 0 marks the end
        // of the source.
        while (source.Read(buffer) is > 0 and var read)
            destination.Write(buffer, 0, read);
    }

    /// <summary>Creates a folder if it doesn't exist. Returns whether it was created.</summary>
    public static bool CreateDirectoryIfNotExist(string directory) =>
        !string.IsNullOrEmpty(directory) && !Directory.Exists(directory) && Directory.CreateDirectory(directory).Exists;

    public static void CreateDirectory(string directory) => CreateDirectoryIfNotExist(directory);

    /// <summary>
    /// A bare file name has an empty folder and a root has null; both create nothing.
    /// </summary>
    static void CreateFolderOf(string path) => CreateDirectoryIfNotExist(Path.GetDirectoryName(path) ?? "");

    /// <summary>
    /// Returns the path unchanged, so that the check can wrap an argument in place.
    /// </summary>
    static string Checked(string path)
    {
        CheckPathLength(path);
        return path;
    }
}
