/*
 * Each tick handles connection events first, then logins, map questions, joins and ready messages,
 * in that order, so a login that arrives together with later requests has already tied its
 * connection to a seat when they look it up. Pending map answers go out next, and connections that
 * took too long to log in are closed last. The results are kept in the room's seats, which
 * SeatSystem reads afterwards in the same tick and ClosingSystem uses to tell who has left.
 * Requests that don't fit the connection's seat end in Refuse, which logs the reason and closes
 * the connection.
 */
using Engine.Entities;
using Engine.Hosting;
using Engine.Netcode;
using Pexa.Common.GameFlow;
using Pexa.Common.Network;
using Pexa.Common.Player;
using Pexa.Common.RPC;
using Pexa.Utils.Logging;

namespace Pexa.Servers.Match;

/// <summary>Gives connections their seats, and answers their requests on the way into the match. A connection that
/// sends a request too early is closed.</summary>
[InGroup<SimulationGroup>]
[Before<SeatSystem>]
sealed class LoginSystem : RoomSystem
{
    /// <summary>Marks a connection that has not logged in yet.</summary>
    struct NotLoggedIn : IComponent
    {
        /// <summary>
        /// Value of Elapsed when the connection was made; the login time limit counts from here.
        /// </summary>
        public double Since;
    }

    protected override void OnUpdate()
    {
        foreach (var change in Room.Network.Events)
            HandleConnectionEvent(change);

        Read<AuthRequest>(static (self, connection, request) => self.LogIn(connection, request.Credentials));
        Read<AskGameInfoRpcRequest>(static (self, connection, _) => self.LoggedIn(connection)?.WantsGameInfo = true);
        Read<JoinRpc>(static (self, connection, request) => self.Join(connection, request.Credentials));
        Read<ReadyRpc>(static (self, connection, _) => self.MakeReady(connection));

        // A question asked while the room is still Opening stays marked on the seat, and is
        // answered in the first tick after that phase.
        foreach (var seat in Room.Seats)
            if (seat.WantsGameInfo && Room.Phase != RoomPhase.Opening)
                SendGameInfo(seat);
        CloseSilentConnections();
    }

    void HandleConnectionEvent(ConnectionEvent change)
    {
        if (change.State == ConnectionState.Connected && World.Exists(change.Connection))
            World.Add(change.Connection, new NotLoggedIn { Since = Elapsed });
        // A connection that a second login has replaced no longer belongs to a seat, so its late
        // disconnect ends here and leaves the new connection alone.
        if (change.State != ConnectionState.Disconnected || Room.SeatOf(change.Connection) is not { } seat)
            return;

        World.Log($"Player {seat.Invitation} is gone: {change.Reason}");
        seat.Connection = Entity.Null;
        // Only a close by the client counts as leaving. After any other reason, such as a timeout,
        // the seat is kept for the player's return.
        seat.HasLeft = change.Reason == DisconnectReason.ClosedByRemote;
    }

    void Read<T>(Action<LoginSystem, Entity, T> handle)
        where T : IComponent
    {
        var arrived = World.Query<T, ReceivedRpc>();
        if (arrived.IsEmpty)
            return;

        // The loop works on a copy because it destroys messages, and the handlers add and remove
        // components.
        using var messages = arrived.Copy();
        foreach (var message in messages)
        {
            var connection = World.Get<ReceivedRpc>(message).SourceConnection;
            // The sender may be gone by now. Its message is still destroyed below, or it would be
            // read again in the next tick.
            if (World.Exists(connection))
                handle(this, connection, World.Get<T>(message));
            World.Destroy(message);
        }
    }

    void LogIn(Entity connection, PlayerCredentials credentials)
    {
        var seat = Room.SeatOf(credentials.PlayerId);
        // A guest has an id without a seat, an id of at least 0 and an empty ticket, and the plan
        // must have guest seats. A guest who reconnects already has a seat, so they go through
        // Admits like an invited player.
        var isGuest =
            seat == null && Room.Plan.Guests > 0 && credentials is { PlayerId: >= 0, TicketSecret.IsEmpty: true };
        if (Room.SeatOf(connection) != null || !isGuest && !Admits(seat, credentials))
        {
            Refuse(connection, DisconnectReason.AuthenticationFailure, "its login is not on the list");
            return;
        }

        // Only a guest can get here without a seat, since Admits fails for null.
        seat ??= SeatGuest(credentials.PlayerId);
        if (seat == null)
        {
            Refuse(connection, DisconnectReason.ConnectionClose, "the match is full");
            return;
        }

        // A second login replaces the first.
        Room.Network.Close(seat.Connection, DisconnectReason.ConnectionClose);
        seat.Connection = connection;
        Room.Network.Admit(connection);
        seat.HasEverCome = true;
        seat.HasLeft = false;
        // These two flags belong to the connection, so the new client has to ask for the map
        // itself.
        seat.WantsGameInfo = false;
        seat.HasGameInfo = false;
        // Ends the time limit that CloseSilentConnections checks.
        World.Remove<NotLoggedIn>(connection);
        World.Log($"Player {seat.Invitation} has logged in");
        World.SendRpc(connection, new AuthResponse { success = true, BattleId = Room.Plan.BattleId });
    }

    Seat? SeatGuest(long playerId)
    {
        var index = Room.Seats.FindIndex(seat => seat.Invitation == null);
        if (index < 0)
            return TakeOver(playerId);

        // The hero is the part of a body's name before the first slash. Guests get heroes by seat
        // index, starting over at the end: with 4 heroes, seat 5 gets number 5 % 4 = 1.
        var heroes = Room.Content.Skins.Bodies.Select(body => body.Name.Split('/')[0]).Distinct().ToArray();
        var info = new PlayerInfo { Skin = Room.Content.Skins.Find(heroes[index % heroes.Length]) };
        Room.Seats[index].Invitation = new Invitation(playerId, "", PlayerSetup.Guest(Room.Content, info));
        return Room.Seats[index];
    }

    /// <summary>Gives the seat and hero of a guest who has left to a new one. Who has only lost the connection keeps
    /// theirs.</summary>
    Seat? TakeOver(long playerId)
    {
        var seat = Room.Seats.Find(static seat => seat is { HasLeft: true, Invitation.Secret: "" });
        // The player entity must exist already, because SeatSystem finds it by the id it was
        // requested with. Changing the id earlier would leave that search without a match.
        if (seat == null || !World.Has<PlayerStats>(seat.Player))
            return null;

        // The id is held in three places, which have to change together.
        seat.Invitation = seat.Invitation! with { PlayerId = playerId };
        World.Set(seat.Player, new MetaPlayerId { PlayerId = playerId });
        World.Get<PlayerStats>(seat.Player).PlayerId = playerId;
        return seat;
    }

    /// <summary>Whether these credentials belong to the player who is invited to this seat.</summary>
    static bool Admits(Seat? seat, in PlayerCredentials credentials) =>
        seat?.Invitation is { } invited
        && invited.PlayerId == credentials.PlayerId
        && invited.Admits(credentials.TicketSecret.Text);

    /// <summary>
    /// The credentials are checked against the seat this connection logged in to, so a connection
    /// without a seat is refused too.
    /// </summary>
    void Join(Entity connection, PlayerCredentials credentials)
    {
        if (Admits(Room.SeatOf(connection), credentials))
            World.Add<NetworkStreamInGame>(connection);
        else
            Refuse(
                connection,
                DisconnectReason.AuthenticationFailure,
                "it joins as somebody who it has not logged in as"
            );
    }

    void MakeReady(Entity connection)
    {
        Room.Network.EndLoading(connection);
        if (LoggedIn(connection) is not { } seat)
            return;
        seat.IsReady = true;
        // A seat gets a connection only after its invitation is set, so the invitation can't be
        // null here.
        Room.Plan.Listener?.PlayerEntered(seat.Invitation!.PlayerId);
    }

    /// <summary>
    /// Null means that the connection has just been refused, so callers only have to stop.
    /// </summary>
    Seat? LoggedIn(Entity connection)
    {
        var seat = Room.SeatOf(connection);
        if (seat == null)
            Refuse(connection, DisconnectReason.AuthenticationFailure, "it has not logged in");
        return seat;
    }

    void SendGameInfo(Seat seat)
    {
        // Both flags change before the connection is checked, so a vanished client isn't tried
        // again each tick. Its next login resets them.
        seat.WantsGameInfo = false;
        seat.HasGameInfo = true;
        if (!World.Exists(seat.Connection))
            return;

        var plan = Room.Plan;
        // The log's name follows from the server id: 12 gives match-12.log, and 0 gives an empty
        // name.
        World.SendRpc(
            seat.Connection,
            new AskGameInfoRpcResponse
            {
                Scene = Room.Scene.NewScene,
                LevelId = Room.Scene.NewLevelId,
                MapPool = Room.Scene.MapPool,
                ServerGitHash = VersionManager.LastCommitSha,
                SessionInfo = new SessionInfo
                {
                    ServerID = plan.ServerId,
                    LogFile = plan.ServerId == 0 ? "" : $"match-{plan.ServerId}.log",
                    ServerIp = plan.Address.Address.ToString(),
                    QueueName = plan.Queue,
                    BattleId = plan.BattleId,
                    EnvName = "local",
                },
            }
        );
    }

    void CloseSilentConnections()
    {
        if (Query<NotLoggedIn>().IsEmpty)
            return;

        // Copied because Refuse closes connections during the loop.
        using var connections = Query<NotLoggedIn>().Copy();
        foreach (var connection in connections)
            if (Elapsed - World.Get<NotLoggedIn>(connection).Since > NetworkTimeouts.Login)
                Refuse(connection, DisconnectReason.ApprovalTimeout, "it does not log in");
    }

    void Refuse(Entity connection, DisconnectReason reason, string explanation)
    {
        // The log entry reads the connection's NetworkId, so it is written before the close.
        Log.Counted(
            LogLevel.Warning,
            $"[{World.Name}] Closing a connection: {explanation}.",
            $" It is {World.Get<NetworkId>(connection).Value}."
        );
        Room.Network.Close(connection, reason);
    }
}
