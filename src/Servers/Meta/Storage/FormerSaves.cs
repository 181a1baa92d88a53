using Engine.Hosting;

namespace Pexa.Servers;

/// <summary>Finds the saves of an older version. For users whose system had no folder for the data of programs, it kept
/// them in the folder where the game was started.</summary>
public static class FormerSaves
{
    /// <summary>The file with the login of the device, without which the other files are of no use.</summary>
    const string Login = "keyChainStore.dat";

    /// <summary>Moves such saves to the user's own folder, unless the player has begun anew there.</summary>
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
            && !File.Exists(Path.Combine(DataFolder.OfUser, Login))
            && IsOfThisUser(Path.Combine(former, Login));
        if (!isNeeded)
            return;
        if (PlayerStore.IsOpen(Path.Combine(former, "servers", LocalServers.PlayersFileName)))
            throw new OlderGameException();
        PlayerMove.Run(Path.Combine(former, "servers"), DataFolder.Require("servers"));

        // The login comes last. If the program is killed before, the next start goes on.
        foreach (var file in Files(former).OrderBy(file => Path.GetFileName(file) == Login))
        {
            var target = Path.Combine(DataFolder.OfUser, Path.GetRelativePath(former, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Move(file, target, overwrite: true);
        }
        Log.Info($"The saves of an older version were moved from {former} to {DataFolder.OfUser}.");
    }

    /// <summary>The files that only this game uses. The players have been copied before.</summary>
    static List<string> Files(string former) =>
        [
            .. Directory
                .GetFiles(former, "*", SearchOption.AllDirectories)
                .Where(file => !Path.GetRelativePath(former, file).StartsWith("servers", StringComparison.Ordinal)),
        ];

    /// <summary>Several users may have started the game in the same folder. Each can only write their own saves.</summary>
    static bool IsOfThisUser(string login)
    {
        try
        {
            using var _ = File.OpenWrite(login);
            return true;
        }
        catch (UnauthorizedAccessException)
        {
            return false;
        }
    }
}
