using Engine.Hosting;

namespace Pexa.Servers;

/// <summary>Chooses the data folder in which the servers of a port keep their players.</summary>
public static class PlayersFolder
{
    /// <summary>Returns the data folder for the servers on this port. On the usual port any of the user's games may be
    /// the one that runs the servers, though each has a data folder of its own. So the players are kept in the user's
    /// folder, which they all share. On another port, the game keeps the players in its own folder.</summary>
    /// <param name="tellRestored">Is called if damaged players were restored while they were copied there.</param>
    /// <exception cref="OlderGameException">Servers with the same players run already, and can't be shared.</exception>
    public static string Of(int balancerPort, Action<RestoredPlayers>? tellRestored = null)
    {
        var own = DataFolder.Path;
        var isShared = balancerPort == LocalServers.BalancerPort;
        string[] folders = isShared ? [own, DataFolder.OfUser] : [own];
        if (IsOlderGameOpen())
        {
            // A game of this version may have opened them just now, and is about to note its port.
            using var turn = SameUser.TakeTurn(balancerPort);
            if (IsOlderGameOpen())
                throw new OlderGameException();
        }
        if (!isShared || own == DataFolder.OfUser)
            return own;
        try
        {
            using var _ = DataFolder.Use(DataFolder.OfUser);
            PlayerMove.TryRun(Path.Combine(own, "servers"), DataFolder.Require("servers"), tellRestored);
            return DataFolder.OfUser;
        }
        catch (IOException error)
        {
            Log.Warning($"The servers keep their players in {own}, where no other game finds them. {error.Message}");
            return own;
        }

        bool IsOlderGameOpen() => SharedServers.IsHeldByOlderGame(balancerPort) && folders.Any(IsInUse);
    }

    static bool IsInUse(string folder) =>
        PlayerStore.IsOpen(Path.Combine(folder, "servers", LocalServers.PlayersFileName));
}
