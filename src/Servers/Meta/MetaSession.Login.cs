using Carrow;
using CarrowmoorDTO;
using Google.Protobuf;
using Kestro.Networking.Proto;
using Pexa.Meta.Network;
using Account = quibDTO.Account;
using Empty = Google.Protobuf.WellKnownTypes.Empty;

namespace Pexa.Servers;

sealed partial class MetaSession
{
    readonly string _token = Guid.NewGuid().ToString("N");
    bool _isGreeted;
    IDisposable? _promoTimer;

    /// <summary>The account that the client logged in with; null until it has logged in.</summary>
    public Account? Login => Accounts.FirstOrDefault();

    /// <summary>All accounts that the login proved, the primary one first.</summary>
    public IReadOnlyList<Account> Accounts { get; private set; } = [];

    /// <summary>The session's player; null while the login has no player.</summary>
    public long? PlayerId { get; private set; }

    /// <summary>Whether the client has already received its player in this session.</summary>
    public bool HasPlayer => _promoTimer != null;

    /// <summary>Returns the account that a token proves; null if the token is invalid.</summary>
    public Account? Verify(AuthToken? token) => token == null ? null : server.Tokens.Verify(token, _token);

    /// <summary>Changes the session to another player, or to none.</summary>
    public void Become(long? playerId)
    {
        var previous = PlayerId;
        PlayerId = playerId;
        if (previous is { } left && left != playerId)
            server.NotePlayerLeft(left);
        server.KickOthers(this);
    }

    /// <summary>Sends new promos to the player at the start of each day. Clients can't ask for them, since there is no
    /// request that refreshes promos.</summary>
    public void WatchPromos(long nextDay)
    {
        _promoTimer?.Dispose();
        _promoTimer = server.Timers.At(
            nextDay,
            () =>
            {
                if (PlayerId is not { } playerId)
                    return;
                server.Change(
                    playerId,
                    call =>
                    {
                        Promos.RefreshAndTell(call);
                        WatchPromos(call.Calendar.NextDay);
                    }
                );
            }
        );
    }

    void Greet(ClientToServer packet)
    {
        if (
            packet.Cmd != "HANDSHAKE"
            || HandshakeRequest.Parser.ParseFrom(packet.Load).Id != new CarrowConfig().HandshakeId
        )
            throw new InvalidDataException("it doesn't speak our protocol");
        _isGreeted = true;
        var response = new HandshakeResponse
        {
            SessionId = id,
            SessionToken = _token,
            CompressionThreshold = CompressionThreshold,
            DetectedAddress = $"{client.Client.RemoteEndPoint}",
        };
        Send(
            new ServerToClient
            {
                Id = packet.Id,
                Cmd = packet.Cmd,
                Load = response.ToByteString(),
            }
        );
    }

    void LogIn(ClientToServer packet)
    {
        if (packet.Cmd != "LOGIN")
            throw new InvalidDataException($"{packet.Cmd} came before the login");
        var request = LoginRequest.Parser.ParseFrom(packet.Load);
        if (request.Version is < (int)pexaDTO.Constants.MinSupportedVersion or > (int)pexaDTO.Constants.CurrentVersion)
        {
            Send(new MetaError(RequestErrorCode.InvalidClientServerProtocolVersion).AnswerTo(packet));
            return;
        }
        if (Verify(request.PrimaryAuthToken) is not { } primary)
        {
            Send(new MetaError(RequestErrorCode.InvalidLoginOrPassword, "Invalid login or password").AnswerTo(packet));
            return;
        }

        var secondary = request.SecondaryAuthToken.Select(Verify).ToArray();
        Accounts = [primary, .. secondary.OfType<Account>()];
        _deadline?.Change(Timeout.Infinite, Timeout.Infinite);
        Send(new ServerToClient { Id = packet.Id, Cmd = packet.Cmd });
        JoinZone(secondary.Contains(null) ? AuthStatus.Failed : AuthStatus.Success);
    }

    /// <summary>Links the login to the player, and also the session's other accounts that belong to no player yet. A
    /// player has at most one account of each type.</summary>
    public void LinkAccountsTo(long playerId)
    {
        var players = server.Players;
        players.Link(Login!, playerId);
        foreach (var account in Accounts.Where(account => players.FindPlayer(account) == null))
            if (players.AccountsOf(playerId).All(own => own.AuthType != account.AuthType))
                players.Link(account, playerId);
    }

    void JoinZone(AuthStatus status)
    {
        if (server.IsUnderMaintenance)
        {
            End(MSP.Event.SERVER_UNDER_MAINTENANCE, new Empty());
            return;
        }
        pexaDTO.Player? player = null;
        server.Transact(() => player = FindPlayer());
        if (player != null && server.LoginBanOf(player) is { } ban)
        {
            End(MSP.Event.BAN_EVENT, ban);
            return;
        }
        Become(player?.PlayerId);
        var joined = new JoinZoneEvent
        {
            PlayerExists = player != null,
            Timestamp = Stamp.At(server.Clock.Now),
            AuthStatus = status,
        };
        Push(MSP.Event.JOIN_ZONE, joined.ToByteString());
        server.TellVersion(this);
    }

    /// <summary>Finds the player of the login. On a new device, the player is found through the session's other
    /// accounts. A player whose erasure is due is erased here.</summary>
    pexaDTO.Player? FindPlayer()
    {
        var players = server.Players;
        if (Accounts.Select(players.FindPlayer).FirstOrDefault(found => found != null) is not { } playerId)
            return null;
        var player = players.Load(playerId)!.Player;
        if (player.ScheduledEraseDate?.Value <= server.Clock.Now)
        {
            players.Delete(playerId);
            server.AfterSave(() => server.Kick(playerId, KickReason.Deleted));
            return null;
        }
        LinkAccountsTo(playerId);
        return player;
    }
}
