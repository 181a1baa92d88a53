using Engine.Hosting;
using Microsoft.Data.Sqlite;

namespace Pexa.Servers;

/// <summary>Copies the players of one data folder into the folder that all games share. Older versions kept the players
/// in the data folder of whichever game had started the servers, so players may be in several folders. The old file
/// stays unchanged, for runs that use a folder of their own.</summary>
static class PlayerMove
{
    public static void Run(string from, string to)
    {
        var file = Path.Combine(from, LocalServers.PlayersFileName);
        if (!File.Exists(file))
            return;
        try
        {
            using var former = new PlayerStore(file);
            if (former.HasMoved)
                return;
            using var store = new PlayerStore(Path.Combine(to, LocalServers.PlayersFileName));
            store.TakeIn(former);
            former.HasMoved = true;
        }
        catch (SqliteException error)
        {
            Log.Warning($"The players of {file} can't be copied to {to} now: {error.Message}");
        }
    }
}
