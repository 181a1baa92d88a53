using Engine.Hosting;

namespace Pexa.Servers;

/// <summary>Finds the saves of an older version. For users whose system had no folder for the data of programs, it kept
/// them in the folder where the game was started.</summary>
public static class FormerSaves
{
    /// <summary>The file with the login of the device, without which the other files are of no use.</summary>
    const string Login = "keyChainStore.dat";

    /// <summary>The folder for copies of saves that can't be moved.</summary>
    const string CopyName = "former";

    /// <summary>What the game has saved, beside the login. The folder may also be that of the game itself, and hold other
    /// things of the player.</summary>
    static readonly string[] Folders = ["keys", "servers", "gamedata", "gamedata.good", "outside"];

    /// <summary>Where this program writes while the saves can't be moved.</summary>
    static string? _waiting;

    /// <summary>Moves such saves to the user's own folder, unless the player has begun anew there.</summary>
    /// <exception cref="IOException">As in <see cref="MoveFrom"/>.</exception>
    public static void MoveFromCurrentFolder()
    {
        if (DataFolder.Path == _waiting)
            DataFolder.Path = DataFolder.OfUser;
        string startedIn;
        try
        {
            startedIn = Environment.CurrentDirectory;
        }
        catch (IOException)
        {
            // The folder has been deleted, and its saves with it.
            return;
        }
        var foldersOfPrograms = Path.GetDirectoryName(DataFolder.OfUser)!;
        var isFirst = !Directory.Exists(foldersOfPrograms);
        try
        {
            MoveFrom(startedIn);
        }
        catch (IOException) when (isFirst)
        {
            // An older version finds its saves only as long as this folder doesn't exist.
            if (IsRemoved(foldersOfPrograms))
                DataFolder.Path = _waiting ??= Directory.CreateTempSubdirectory().FullName;
            throw;
        }
    }

    /// <summary>Removes a folder if there is no file in it.</summary>
    static bool IsRemoved(string folder)
    {
        if (!Directory.Exists(folder))
            return true;
        if (Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Any())
            return false;
        Directory.Delete(folder, recursive: true);
        return true;
    }

    /// <summary>Moves the saves from a folder, as above.</summary>
    /// <param name="startedIn">The folder where the game was started.</param>
    /// <exception cref="IOException">They can't be moved now. The game must not begin anew, or they would stay
    /// there.</exception>
    public static void MoveFrom(string startedIn)
    {
        var former = Path.GetFullPath(Path.Combine(startedIn, Product.Name.ToLowerInvariant()));
        var isNeeded =
            DataFolder.Path == DataFolder.OfUser
            && former != DataFolder.OfUser
            && File.Exists(Path.Combine(former, Login))
            // Only this version copies the login: the player has named that folder to it.
            && !File.Exists(Path.Combine(former, $"{Login}.good"))
            && !File.Exists(Path.Combine(DataFolder.OfUser, Login))
            && !File.Exists(Path.Combine(DataFolder.OfUser, $"{Login}.good"));
        if (!isNeeded || CanChange(Path.Combine(former, Login)) is not { } canChange)
            return;
        if (PlayerStore.IsOpen(Path.Combine(former, "servers", LocalServers.PlayersFileName)))
            throw new OlderGameException();
        var source = canChange && CanMove(former) ? former : ReadableCopyOf(former);
        PlayerMove.Run(Path.Combine(source, "servers"), DataFolder.Require("servers"));

        // The login and its copy come last. If the program is killed before, the next start goes on.
        foreach (
            var file in Files(source)
                .OrderBy(file => Path.GetFileName(file).StartsWith(Login, StringComparison.Ordinal))
        )
        {
            var target = Path.Combine(DataFolder.OfUser, Path.GetRelativePath(source, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Move(file, target, overwrite: true);
        }
        var copy = Path.Combine(DataFolder.OfUser, CopyName);
        if (Directory.Exists(copy))
            Directory.Delete(copy, recursive: true);
        Log.Info($"The saves of an older version were brought from {former} to {DataFolder.OfUser}.");
    }

    /// <summary>The files that only this game uses. The players have been copied before.</summary>
    static List<string> Files(string former) => [.. AllFiles(former).Where(file => !IsInServers(former, file))];

    static bool IsInServers(string former, string file) =>
        Path.GetRelativePath(former, file).StartsWith("servers", StringComparison.Ordinal);

    /// <summary>All saved files but logs, copies and the like that can't be read: these stay where they are.</summary>
    static List<string> AllFiles(string former) =>
        [
            .. FoldersIn(former)
                .SelectMany(folder => Directory.EnumerateFiles(folder, "*", Within(ignoreLocked: true)))
                .Concat(Directory.EnumerateFiles(former, $"{Login}*"))
                .Where(file => IsNeeded(Path.GetRelativePath(former, file)) || CanRead(file)),
        ];

    static IEnumerable<string> FoldersIn(string former) =>
        Folders.Select(name => Path.Combine(former, name)).Where(Directory.Exists);

    /// <summary>Finds everything in a folder, but nothing that it only links to.</summary>
    static EnumerationOptions Within(bool ignoreLocked) =>
        new()
        {
            RecurseSubdirectories = true,
            IgnoreInaccessible = ignoreLocked,
            AttributesToSkip = FileAttributes.ReparsePoint,
        };

    static bool IsNeeded(string file) =>
        !file.EndsWith(".good", StringComparison.Ordinal)
        && (
            file == Login
            || file.StartsWith("keys", StringComparison.Ordinal)
            || file.StartsWith(Path.Combine("servers", LocalServers.PlayersFileName), StringComparison.Ordinal)
        );

    /// <summary>Several users may have started the game in the same folder. Each can only change their own
    /// saves.</summary>
    /// <returns>Null if they are another user's; false if they have to stay as they are.</returns>
    static bool? CanChange(string login)
    {
        try
        {
            using (File.OpenRead(login)) { }

            // An administrator can change everything, and the saves may be another user's.
            if (Environment.IsPrivilegedProcess)
                return false;

            // The owner may have protected the file, and only they can undo that.
            File.SetAttributes(login, FileAttributes.Normal);
            using (File.OpenWrite(login)) { }
            return true;
        }
        catch (UnauthorizedAccessException)
        {
            return null;
        }
        catch (IOException)
        {
            return false;
        }
    }

    /// <summary>The owner may have protected the players or a folder as well. Other files can be moved in any case.</summary>
    static bool CanMove(string former)
    {
        try
        {
            foreach (var file in AllFiles(former).Where(file => IsInServers(former, file)))
                using (File.OpenWrite(file)) { }
            var folders = FoldersIn(former)
                .SelectMany(folder =>
                    Directory.GetDirectories(folder, "*", Within(ignoreLocked: false)).Append(folder)
                );
            foreach (var folder in folders.Append(former))
                using (File.Create(Path.Combine(folder, $".{Guid.NewGuid():N}"), 1, FileOptions.DeleteOnClose)) { }
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    static string ReadableCopyOf(string former)
    {
        try
        {
            return CopyOf(former);
        }
        catch (UnauthorizedAccessException error)
        {
            throw new LockedFolderException(former, error);
        }
    }

    /// <summary>Copies the saves into the user's own folder, from where they can be moved.</summary>
    static string CopyOf(string former)
    {
        // Without these two, the login would be of no use.
        foreach (var needed in new[] { "keys", "servers" }.Select(name => Path.Combine(former, name)))
            if (Directory.Exists(needed))
                _ = Directory.GetFiles(needed);

        var copy = DataFolder.Require(CopyName);
        foreach (var file in AllFiles(former))
        {
            var target = Path.Combine(copy, Path.GetRelativePath(former, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);

            // Protected, if the program was killed while it copied this file.
            if (File.Exists(target))
                File.SetAttributes(target, FileAttributes.Normal);
            File.Copy(file, target, overwrite: true);
            File.SetAttributes(target, FileAttributes.Normal);
        }
        return copy;
    }

    static bool CanRead(string file)
    {
        try
        {
            using (File.OpenRead(file)) { }
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"A file of an older version stays where it is: {error.Message}");
            return false;
        }
    }
}
