using Engine.Hosting;
using Microsoft.Data.Sqlite;

namespace Pexa.Servers;

/// <summary>Copies the players of one data folder into the folder that all games share. Older versions kept the players
/// in the data folder of whichever game had started the servers, so players may be in several folders. The old file
/// stays unchanged, for runs that use a folder of their own.</summary>
static class PlayerMove
{
    /// <summary>Copies them if that is possible now. Otherwise the next start tries again.</summary>
    /// <param name="tellRestored">Is called if players were damaged, and were restored from their backup copy.</param>
    public static void TryRun(string from, string to, Action<RestoredPlayers>? tellRestored = null)
    {
        try
        {
            Run(from, to, tellRestored);
        }
        catch (LockedFolderException error)
        {
            Log.Warning($"The players of {from} can't be copied to {to} now: {error.Message}");
        }
    }

    /// <exception cref="LockedFolderException">The players couldn't be copied.</exception>
    public static void Run(string from, string to, Action<RestoredPlayers>? tellRestored = null)
    {
        var file = Path.Combine(from, LocalServers.PlayersFileName);
        if (!File.Exists(file))
            return;
        using var former = Open(file);
        if (former.HasMoved)
            return;
        try
        {
            using var store = Open(Path.Combine(to, LocalServers.PlayersFileName));
            store.TakeIn(former);
            former.HasMoved = true;
        }
        catch (SqliteException error)
        {
            throw new LockedFolderException(to, error);
        }

        PlayerStore Open(string path)
        {
            var opened = new PlayerStore(path);
            if (opened.Restored is { } restored)
                tellRestored?.Invoke(restored);
            return opened;
        }
    }
}
