using System.Net;
using Pexa.Client.Bootstrap;
using Pexa.Common.Configs;
using Pexa.Common.Player;
using Pexa.Common.Replication;
using Pexa.Matchmaking;

namespace Pexa.Meta.PresentationModels;

public interface ISingleGameLauncher
{
    void StartSingleGame(string level, PlayerSetup playerSetup);
}

/// <summary>
/// Leaves the menus for a match: writes down which match to join or start, and loads the match scene.
/// </summary>
public sealed class ClientGameLauncher(
    ISceneLoader<CoreSceneLoader.Data> sceneLoader,
    IPlayerIdProvider player,
    IMatchServerStarter? servers = null
) : IGameServerConnector, ISingleGameLauncher
{
    PlayerInfo _playerInfo;

    /// <summary>
    /// Sets the player's name and skin, for the developer's launcher. In a normal match the server knows them already.
    /// </summary>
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
        var options = LocalOptions(playerSetup);
        options.SinglePlayer = true;
        options.Level = level;
        Launch(options);
    }

    /// <summary>
    /// Starts a match server in this program and joins it. If the program can't run one, it joins whatever server
    /// listens on the default port of this machine.
    /// </summary>
    public async Task StartLocalClientServerGame(string level, GameModeOptions gameOptions)
    {
        var options = LocalOptions(GetPlayerSetup());
        if (servers != null)
            options.Port = await StartServer(servers, level, gameOptions, []);
        Launch(options);
    }

    public async Task StartRelayHostGame(
        string level,
        string joinCode,
        GameModeOptions gameOptions,
        IWaitingGuests guests
    )
    {
        if (servers == null)
        {
            Log.Error("Currently it's only possible to run host game in editor only");
            return;
        }

        Log.Info($"Hosting {level} for {joinCode}, guests: {guests.Players.Count}");
        var options = LocalOptions(GetPlayerSetup());
        options.Port = await StartServer(servers, level, gameOptions, guests.Players);
        await guests.SendTo(options.Port);
        Launch(options);
    }

    async Task<ushort> StartServer(
        IMatchServerStarter starter,
        string level,
        GameModeOptions options,
        IReadOnlyList<HostedPlayer> guests
    ) =>
        (ushort?)await starter.Start(level, options, [new(player.PlayerId, _playerInfo), .. guests])
        ?? throw new IOException("No match server could be started.");

    ClientGameLaunchOptions LocalOptions(PlayerSetup setup) =>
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
