/*
 * Deletes, moves and copies files and clears whole folder trees. The plain methods let most errors
 * through, while the Try variants log them and return false. The Force methods walk a tree
 * themselves instead of using one recursive delete, so that they can spare excluded paths, stay
 * out of linked folders and carry on after an error. Both walks compare normalized paths with the
 * set from Excluded and delete each file through ForceDelete.
 */
using Engine.Hosting;
using Kestro.Utils;

namespace Kestro.Libs.IO;

public static partial class FilesUtil
{
    /// <summary>Deletes a file unless another process uses it.</summary>
    public static bool DeleteFile(string path)
    {
        // A missing or locked file only gives false; other errors of the deletion are thrown.
        if (!IsFileExists(path) || IsFileLocked(path))
            return false;
        File.Delete(path);
        return true;
    }

    public static bool TryDeleteFile(string path) => Try(() => DeleteFile(path));

    /// <summary>Moves a file. An existing target is only replaced when the new file is complete.</summary>
    public static void MoveFiles(string from, string to)
    {
        // Does nothing, without a message, if the source is missing or locked. TryMoveFile has no
        // such check: there a missing source causes an exception, which is logged and gives false.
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
        // File.Move doesn't create the target folder, so it must exist before.
        CreateFolderOf(Checked(to));
        File.Move(Checked(from), to, true);
    }

    /// <inheritdoc cref="MoveFiles"/>
    public static bool CopyFile(string from, string to)
    {
        if (!IsFileExists(from))
            return false;
        CreateFolderOf(Checked(to));
        // Lies beside the target, so that the final move is a rename within one folder. The GUID
        // keeps simultaneous copies to the same target apart.
        var temporaryPath = $"{to}.{Guid.NewGuid():N}.new";
        try
        {
            File.Copy(from, temporaryPath);
            File.Move(temporaryPath, to, true);
        }
        finally
        {
            // After a successful move there is nothing left to delete, and File.Delete accepts
            // that. After an error it removes the partial copy.
            File.Delete(temporaryPath);
        }
        return true;
    }

    public static bool TryCopyFile(string from, string to) => Try(() => CopyFile(from, to));

    /// <summary>
    /// False can mean that the work returned false or that it threw; only the second is logged.
    /// </summary>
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
            // Expected errors, such as a missing file or denied access, are ignored without a
            // message.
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
            // Stops at the first error, when part of the content may already be gone.
            // ForceDeleteDirectory goes on instead.
            Directory.Delete(path, true);
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"Problem with deleting dir {path}. Exception: {error}");
            return false;
        }
    }

    /// <summary>Deletes all files in a folder and its sub-folders, except for the excluded ones. Folders are kept, and
    /// linked folders aren't entered. Returns whether all files could be deleted.</summary>
    public static bool ForceDeleteFiles(
        string path,
        IEnumerable<string>? excludedPaths = null,
        Action<string>? onTryDelete = null
    )
    {
        if (!FolderExists(path))
            return false;
        var excluded = Excluded(excludedPaths);
        return DeleteFilesIn(Path.GetFullPath(path));

        bool DeleteFilesIn(string folder)
        {
            // The operator &= always evaluates its right side, so one failure doesn't stop the
            // rest. Excluded files don't count as failures.
            var areAllDeleted = true;
            foreach (var file in GetFiles(folder))
                if (!excluded.Contains(file.NormalizeDirPath()))
                    areAllDeleted &= ForceDelete(file, onTryDelete);
            foreach (var inner in GetDirectories(folder))
                if (!IsLink(inner))
                    areAllDeleted &= DeleteFilesIn(inner);
            return areAllDeleted;
        }
    }

    static bool IsLink(string folder) => new DirectoryInfo(folder).LinkTarget != null;

    /// <summary>Deletes a folder as far as possible. Errors are logged and don't stop it. Folders with excluded files
    /// are kept. Of a linked folder, only the link is deleted.</summary>
    public static void ForceDeleteDirectory(
        string path,
        IEnumerable<string>? excludedPaths = null,
        Action<string>? onTryDelete = null
    )
    {
        if (FolderExists(path))
            ForceDeleteDirectory(Path.GetFullPath(path), Excluded(excludedPaths), onTryDelete);
    }

    static void ForceDeleteDirectory(string path, HashSet<string> excluded, Action<string>? onTryDelete)
    {
        // The content of a linked folder belongs to another place, so it is skipped and only the
        // link is removed below.
        if (!IsLink(path))
        {
            foreach (var file in GetFiles(path))
                if (!excluded.Contains(file.NormalizeDirPath()))
                    ForceDelete(file, onTryDelete);
            // An excluded folder is left with everything in it.
            foreach (var folder in GetDirectories(path))
                if (!excluded.Contains(folder.NormalizeDirPath()))
                    ForceDeleteDirectory(folder, excluded, onTryDelete);
            // Whatever is left, excluded or not deletable, keeps this folder and thereby its
            // parents. If a/b/c.txt is excluded, both b and a stay.
            if (Directory.EnumerateFileSystemEntries(path).Any())
                return;
        }
        try
        {
            // Without the recursive option this fails on a folder that isn't empty, so a file
            // added since the check isn't lost.
            Directory.Delete(path);
        }
        catch (Exception error)
        {
            Log.Error($"Error while deleting dir {path} error: {error}");
        }
    }

    /// <summary>Deletes all sub-folders whose name matches, at any depth.</summary>
    public static void DeleteAllDirectories(string path, string searchPattern)
    {
        // A match inside another match may already be gone with its parent; FolderExists then
        // skips it.
        foreach (var folder in GetDirectories(path, searchPattern, SearchOption.AllDirectories))
            ForceDeleteDirectory(folder);
    }

    static bool ForceDelete(string file, Action<string>? onTryDelete)
    {
        try
        {
            // Called before the attempt, so it also reports files that can't be deleted. If it
            // throws, the file stays and counts as a failure.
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

    static bool FolderExists(string path)
    {
        if (IsDirectoryExists(path))
            return true;
        Log.Info($"Directory not found: {path}");
        return false;
    }

    /// <summary>
    /// Uses the same normalization as the walks, as otherwise equal paths might not match. Null
    /// gives an empty set, which excludes nothing.
    /// </summary>
    static HashSet<string> Excluded(IEnumerable<string>? paths) =>
        [.. (paths ?? []).Select(path => path.NormalizeDirPath())];
}
