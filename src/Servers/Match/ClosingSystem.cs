using Engine.Entities;
using Engine.Netcode;
using Pexa.Common;
using Pexa.Common.Bot;
using Pexa.Common.Character;
using Pexa.Common.GameFlow;
using Pexa.Common.Player;
using Pexa.Common.RPC;
using Pexa.Common.Score;
using Pexa.Utils.Logging;

namespace Pexa.Servers.Match;

/// <summary>Reports how rounds end and who leaves, passes errors on to the clients, and closes the room when no human
/// is left. After the end of the match it waits until the clients have hung up, because a client takes it for a refusal
/// when the server closes the connection first.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>, Before<StageSystem>]
sealed class ClosingSystem : RoomSystem
{
    /// <summary>Seconds for which an empty room waits for a player who has lost the connection. They need that long to
    /// notice and to connect again.</summary>
    const double ComebackTime = NetworkTimeouts.Silence + NetworkTimeouts.Connect + 5;

    /// <summary>Seconds after the end of the match, or after a critical error, at which the room closes even if clients
    /// are still connected.</summary>
    const double FarewellTime = 30,
        ErrorTime = 5;

    readonly HashSet<Seat> _reportedLeft = [];
    int _reportedRound;
    double _lastHumanSeen;
    double _closesAt = double.PositiveInfinity;

    protected override void OnUpdate()
    {
        if (Room.Phase == RoomPhase.Closed)
            return;

        World.TrySingleton(out GameFlowData flow);
        if (flow.CurrentState == GameFlowState.RoundIsOver && _reportedRound != flow.Round)
        {
            _reportedRound = flow.Round;
            ReportRound(flow, flow.LastStage, Room.Seats);
        }

        var isOver = flow.CurrentState == GameFlowState.GameIsOver;
        if (isOver)
            _closesAt = Math.Min(_closesAt, Elapsed + FarewellTime);
        ForwardErrors();
        foreach (var seat in Room.Seats)
            if (seat.HasLeft || HasStayedAway(seat))
                ReportLeft(seat);
            else if (World.Exists(seat.Connection))
                _reportedLeft.Remove(seat);

        if (Room.ExitCode == null && Elapsed < _closesAt && HasOrExpectsHumans(isOver))
            return;

        World.Log("The match is closed");
        Room.Phase = RoomPhase.Closed;
        Room.Seats.ForEach(ReportLeft);
    }

    /// <summary>Reports who is still playing when the server itself ends, such as when its program is closed.</summary>
    protected override void OnDestroy()
    {
        if (World.HasSingleton<Room>())
            Room.Seats.ForEach(ReportLeft);
    }

    /// <summary>Whether a player has been disconnected for so long that they won't come back.</summary>
    bool HasStayedAway(Seat seat)
    {
        if (!seat.HasEverCome || World.Exists(seat.Connection))
            seat.LastSeen = Elapsed;
        return Elapsed - seat.LastSeen > ComebackTime;
    }

    bool HasOrExpectsHumans(bool isOver)
    {
        var mayComeBack = false;
        foreach (var seat in Room.Seats)
        {
            var isAwaited = !seat.HasEverCome && Room.Phase != RoomPhase.Playing;
            if (isAwaited || World.Exists(seat.Connection))
            {
                _lastHumanSeen = Elapsed;
                return true;
            }

            mayComeBack |= !seat.HasLeft;
        }

        return mayComeBack && !isOver && Elapsed - _lastHumanSeen < ComebackTime;
    }

    /// <summary>Hands the round's statistics of these players to the listener, once for each player. Players whom a bot
    /// has replaced are left out, so that nobody is credited with what a bot did.</summary>
    void ReportRound(in GameFlowData flow, bool isLast, IEnumerable<Seat> seats)
    {
        var round = flow.Round;
        Seat[] unreported = [.. seats.Where(seat => seat.ReportedRound != round)];
        foreach (var seat in unreported)
            seat.ReportedRound = round;
        Entity[] players = [.. unreported.Select(seat => seat.Player).Where(World.Has<PlayerStats>)];
        foreach (var player in players)
        {
            ref var stats = ref World.Get<PlayerStats>(player);
            stats.IsWinner = World.Get<WinnerTag>(player).IsWinner;
            stats.Place = flow.CurrentState == GameFlowState.RoundIsOver ? RankOf(player) : 0;
        }
        Room.Plan.Listener?.RoundEnded(
            flow.Round,
            isLast,
            [.. players.Where(player => !World.Has<BotTag>(player)).Select(player => World.Get<PlayerStats>(player))],
            flow.CurrentState == GameFlowState.RoundIsOver ? Room.Analytics : null
        );
        foreach (var player in players)
            World.Get<PlayerStats>(player).Reset();
    }

    int RankOf(Entity player)
    {
        if (!ScoreExtension.TryGetTeamId(World, player, out var team))
            return 0;
        foreach (var entry in World.SingletonBuffer<Ranking>())
            if (entry.TeamId == team)
                return entry.Place;
        return 0;
    }

    void ReportLeft(Seat seat)
    {
        if (seat.Invitation is not { } player || !_reportedLeft.Add(seat))
            return;

        World.TrySingleton(out GameFlowData flow);
        if (HasFinishedRound(seat, flow))
            ReportRound(flow, flow.LastGameRound, [seat]);
        Room.Plan.Listener?.PlayerLeft(player.PlayerId);
        if (!flow.LastStage)
            NotifyTeamMates(seat);
    }

    /// <summary>Whether this player has played the round to its end: they have qualified before the others, or have
    /// lost their last life.</summary>
    bool HasFinishedRound(Seat seat, in GameFlowData flow)
    {
        if (flow.Round == _reportedRound || !World.TryGet(seat.Player, out DroppedTag dropped))
            return false;
        return dropped.IsDropped
            ? dropped.Round > _reportedRound
            : flow.CurrentState == GameFlowState.Play && World.Get<WinnerTag>(seat.Player).IsWinner;
    }

    void NotifyTeamMates(Seat leaver)
    {
        if (!World.TryGet(leaver.Player, out Name name))
            return;
        foreach (var seat in Room.Seats)
            if (seat != leaver && seat.Team == leaver.Team && World.Exists(seat.Connection))
                World.SendRpc(seat.Connection, new TeamMateLeftRpc { Name = name.Value });
    }

    void ForwardErrors()
    {
        var errors = World.SingletonBuffer<ErrorEvent>();
        foreach (var errorEvent in errors)
        {
            if (errorEvent.Error.Scope == GameErrorScope.BroadcastToClients)
                World.CreateBroadcastRpc(new ErrorRpc { Error = errorEvent.Error });
            if (errorEvent.Error.Severity == GameErrorSeverity.Critical)
                _closesAt = Math.Min(_closesAt, Elapsed + ErrorTime);
        }

        errors.Clear();
    }
}
