using Engine.Hosting;

namespace Pexa.Servers;

/// <summary>Chooses the data folder in which the servers of a port keep their players.</summary>
public static class PlayersFolder
{
    /// <summary>On the usual port several games of one user meet, each with a data folder of its own, and any of them may be the one that
    /// runs the servers. So the players are in the user's folder, whichever that is. A run on another port keeps to itself, players
    /// included.</summary>
    public static string Of(int balancerPort)
    {
        var own = DataFolder.Path;
        if (balancerPort != LocalServers.BalancerPort || own == DataFolder.OfUser)
            return own;
        try
        {
            using var _ = DataFolder.Use(DataFolder.OfUser);
            PlayerMove.Run(Path.Combine(own, "servers"), DataFolder.Require("servers"));
            return DataFolder.OfUser;
        }
        catch (IOException error)
        {
            Log.Warning($"The servers keep their players in {own}, where no other game finds them. {error.Message}");
            return own;
        }
    }
}
