using Engine.Hosting;
using Microsoft.Data.Sqlite;

namespace Pexa.Servers;

/// <summary>The servers once kept their players in the data folder of whichever game had started them, so a player may be in several.
/// This copies the players of one folder to where they all are now. The old file stays as it is, for runs that keep to themselves.</summary>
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
