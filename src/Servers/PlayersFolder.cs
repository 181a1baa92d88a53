using Engine.Hosting;

namespace Pexa.Servers;

/// <summary>Chooses the data folder in which the servers of a port keep their players.</summary>
public static class PlayersFolder
{
    /// <summary>Returns the data folder for the servers on this port. On the usual port any of the user's games may be
    /// the one that runs the servers, though each has a data folder of its own. So the players are kept in the user's
    /// folder, which they all share. On another port, the game keeps the players in its own folder.</summary>
    public static string Of(int balancerPort)
    {
        var own = DataFolder.Path;
        if (balancerPort != LocalServers.BalancerPort || own == DataFolder.OfUser)
            return own;
        try
        {
            using var _ = DataFolder.Use(DataFolder.OfUser);
            DataFolder.Require("servers");
            return DataFolder.OfUser;
        }
        catch (IOException error)
        {
            Log.Warning($"The servers keep their players in {own}, where no other game finds them. {error.Message}");
            return own;
        }
    }
}
