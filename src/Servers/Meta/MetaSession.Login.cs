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

    /// <summary>The account that it logged in with; null until then.</summary>
    public Account? Login => Accounts.FirstOrDefault();

    /// <summary>All accounts that the login proved, the primary one first.</summary>
    public IReadOnlyList<Account> Accounts { get; private set; } = [];

    /// <summary>Null as long as the login has no player.</summary>
    public long? PlayerId { get; private set; }

    /// <summary>The account that a token proves, or null.</summary>
    public Account? Verify(AuthToken? token) => token == null ? null : server.Tokens.Verify(token, _token);

    /// <summary>From now on the session is that of another player, or of none.</summary>
    public void Become(long? playerId)
    {
        var before = PlayerId;
        PlayerId = playerId;
        if (before is { } gone && gone != playerId)
            server.NotePlayerLeft(gone);
        server.KickOthers(this);
    }

    /// <summary>Promos have no refresh request, so a player who stays online is told of each day's.</summary>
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

    /// <summary>The login itself, and the accounts signed in with it that are nobody's yet. A player has one of each kind.</summary>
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

    /// <summary>A new device finds its player through another account. A profile whose time is up is erased here.</summary>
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
