using System.Net;
using Pexa.Client.Bootstrap;
using Pexa.Common.Player;
using Pexa.Common.Replication;
using Pexa.Matchmaking;

namespace Pexa.Meta.PresentationModels;

public interface ISingleGameLauncher
{
    void StartSingleGame(string level, PlayerSetup playerSetup);
}

/// <summary>Hands over from the menus to the match: says which one is to be played, and loads its scene.</summary>
public sealed class ClientGameLauncher(ISceneLoader<CoreSceneLoader.Data> sceneLoader, IPlayerIdProvider player)
    : IGameServerConnector,
        ISingleGameLauncher
{
    PlayerInfo _playerInfo;

    /// <summary>For the developer's launcher. A match server knows how its players look.</summary>
    public void SetPlayerInfo(PlayerInfo playerInfo) => _playerInfo = playerInfo;

    public PlayerSetup GetPlayerSetup() => new() { PlayerInfo = _playerInfo };

    public void RequestConnection(string ip, ushort port, MatchmakerTicket ticket)
    {
        Log.Info($"Connecting to {ip}:{port}, playerId={ticket.PlayerId}");
        Launch(
            new()
            {
                IPAddress = ip,
                Port = port,
                PlayerInfo = GetPlayerSetup(),
                PlayerCredentials = new() { PlayerId = ticket.PlayerId, TicketSecret = new(ticket.TicketSecret ?? "") },
            }
        );
    }

    public void StartSingleGame(string level) => StartSingleGame(level, GetPlayerSetup());

    public void StartSingleGame(string level, PlayerSetup playerSetup)
    {
        var options = OnThisMachine(playerSetup);
        options.SinglePlayer = true;
        options.Level = level;
        Launch(options);
    }

    /// <summary>Joins the match server that runs on this machine, whatever that plays.</summary>
    public void StartLocalClientServerGame() => Launch(OnThisMachine(GetPlayerSetup()));

    ClientGameLaunchOptions OnThisMachine(PlayerSetup setup) =>
        new()
        {
            IPAddress = IPAddress.Loopback.ToString(),
            Port = MatchProtocol.DefaultPort,
            PlayerInfo = setup,
            PlayerCredentials = new() { PlayerId = player.PlayerId },
        };

    void Launch(ClientGameLaunchOptions options)
    {
        ClientEntryPoint.LaunchOptions = options;
        sceneLoader.Load(new(ShowPreloader: true));
    }
}
