using Engine.Hosting;
using Kestro.Utils;

namespace Kestro.Libs.IO;

public static partial class FilesUtil
{
    /// <summary>Leaves a file alone that someone holds.</summary>
    public static bool DeleteFile(string path)
    {
        if (!IsFileExists(path) || IsFileLocked(path))
            return false;
        File.Delete(path);
        return true;
    }

    public static bool TryDeleteFile(string path) => Try(() => DeleteFile(path));

    /// <summary>The old target stays until the new one is in its place.</summary>
    public static void MoveFiles(string from, string to)
    {
        if (IsFileExists(from) && !IsFileLocked(from))
            Move(from, to);
    }

    /// <inheritdoc cref="MoveFiles"/>
    public static bool TryMoveFile(string from, string to) =>
        Try(() =>
        {
            Move(from, to);
            return true;
        });

    static void Move(string from, string to)
    {
        CreateFolderOf(Checked(to));
        File.Move(Checked(from), to, true);
    }

    /// <inheritdoc cref="MoveFiles"/>
    public static bool CopyFile(string from, string to)
    {
        if (!IsFileExists(from))
            return false;
        CreateFolderOf(Checked(to));
        var beside = $"{to}.{Guid.NewGuid():N}.new";
        try
        {
            File.Copy(from, beside);
            File.Move(beside, to, true);
        }
        finally
        {
            File.Delete(beside);
        }
        return true;
    }

    public static bool TryCopyFile(string from, string to) => Try(() => CopyFile(from, to));

    static bool Try(Func<bool> work)
    {
        try
        {
            return work();
        }
        catch (Exception error)
        {
            LogExtensions.LogEx(error);
            return false;
        }
    }

    public static void TrySetAttributes(string path, FileAttributes attributes)
    {
        try
        {
            File.SetAttributes(Checked(path), attributes);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException) { }
    }

    public static bool DeleteDirectory(string path)
    {
        if (!IsDirectoryExists(path))
            return false;
        try
        {
            Directory.Delete(path, true);
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"Problem with deleting dir {path}. Exception: {error}");
            return false;
        }
    }

    /// <summary>Deletes the files of the whole tree but the excluded; folders stay, and what lies behind links is not
    /// touched. True when none failed.</summary>
    public static bool ForceDeleteFiles(
        string path,
        IEnumerable<string>? excludedPaths = null,
        Action<string>? onTryDelete = null
    )
    {
        if (!Found(path))
            return false;
        var excluded = Excluded(excludedPaths);
        return Below(path);

        bool Below(string folder)
        {
            var all = true;
            foreach (var file in GetFiles(folder))
                if (!excluded.Contains(file.NormalizeDirPath()))
                    all &= ForceDelete(file, onTryDelete);
            foreach (var inner in GetDirectories(folder))
                if (!IsLink(inner))
                    all &= Below(inner);
            return all;
        }
    }

    static bool IsLink(string folder) => new DirectoryInfo(folder).LinkTarget != null;

    /// <summary>Deletes what it can, folders that end up empty included; what fails is logged and the rest goes on. Of
    /// a linked folder only the link goes.</summary>
    public static void ForceDeleteDirectory(
        string path,
        IEnumerable<string>? excludedPaths = null,
        Action<string>? onTryDelete = null
    )
    {
        if (Found(path))
            ForceDeleteDirectory(path, Excluded(excludedPaths), onTryDelete);
    }

    static void ForceDeleteDirectory(string path, HashSet<string> excluded, Action<string>? onTryDelete)
    {
        if (!IsLink(path))
        {
            foreach (var file in GetFiles(path))
                if (!excluded.Contains(file.NormalizeDirPath()))
                    ForceDelete(file, onTryDelete);
            foreach (var folder in GetDirectories(path))
                if (!excluded.Contains(folder.NormalizeDirPath()))
                    ForceDeleteDirectory(folder, excluded, onTryDelete);
            if (Directory.EnumerateFileSystemEntries(path).Any())
                return;
        }
        try
        {
            Directory.Delete(path);
        }
        catch (Exception error)
        {
            Log.Error($"Error while deleting dir {path} error: {error}");
        }
    }

    /// <summary>Every folder of the tree whose name matches.</summary>
    public static void DeleteAllDirectories(string path, string searchPattern)
    {
        foreach (var folder in GetDirectories(path, searchPattern, SearchOption.AllDirectories))
            ForceDeleteDirectory(folder);
    }

    static bool ForceDelete(string file, Action<string>? onTryDelete)
    {
        try
        {
            onTryDelete?.Invoke(file);
            new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.Read).Dispose();
            File.SetAttributes(file, FileAttributes.Normal);
            File.Delete(file);
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"Error while deleting file {file} error: {error}");
            return false;
        }
    }

    static bool Found(string path)
    {
        if (IsDirectoryExists(path))
            return true;
        Log.Info($"Directory not found: {path}");
        return false;
    }

    static HashSet<string> Excluded(IEnumerable<string>? paths) =>
        [.. (paths ?? []).Select(path => path.NormalizeDirPath())];
}
