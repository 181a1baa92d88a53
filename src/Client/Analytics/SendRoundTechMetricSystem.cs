/*
 * Follows the state of the round and publishes a condensed report at its start, its end and a
 * connection error. For each of these a field holds the last round reported, so staying in a state
 * sends nothing more. Condensing clears the samples, so each report covers the time since the one
 * before.
 */
using Engine.Reactive;
using Pexa.Common.LevelManagement;

namespace Pexa.Client.Analytics;

/// <summary>Publishes the collected samples when a round starts, when it ends and when the connection fails, each at
/// most once a round. The meta game may answer with another quality preset, so that is read again afterwards.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<SimulationGroup>(Last = true)]
[After<CollectRoundTechMetricSystem>]
public sealed class SendRoundTechMetricSystem : SystemBase
{
    const int NoDisconnect = -1;

    int _round;
    /// <summary>
    /// No round has been reported yet; -1 differs from round 0 too.
    /// </summary>
    int _lastStart = -1,
        _lastEnd = -1,
        _lastDisconnect = -1;
    string _battleId = "";

    protected override void OnCreate()
    {
        Require<GameFlowData>();
        Require<TechAnalyticsData>();
        Require<BattleId>();
    }

    protected override void OnUpdate()
    {
        var flow = World.Singleton<GameFlowData>();
        // Kept in fields because OnStopRunning still sends them, when their singletons may be
        // gone.
        _round = flow.Round;
        _battleId = World.Singleton<BattleId>().Value.Text;

        // The state is tested first because IsFirstTime marks the round as reported.
        var isStart = flow.CurrentState == GameFlowState.Play && IsFirstTime(ref _lastStart);
        // Relies on the order of GameFlowState: each state from RoundIsOver on counts as the end.
        var isEnd = flow.CurrentState >= GameFlowState.RoundIsOver && IsFirstTime(ref _lastEnd);
        if (isStart || isEnd)
        {
            Send(isStart, NoDisconnect);
            if (World.TrySystem<InitPresetSystem>() != null)
                World.Create(new UpdatePresetRequest());
        }

        if (World.Singleton<ClientFlowState>() is { State: State.Error } failed && IsFirstTime(ref _lastDisconnect))
            Send(false, (int)failed.Error.Code);
    }

    /// <summary>Also reports a round that the player leaves before its end.</summary>
    protected override void OnStopRunning()
    {
        if (_lastEnd == _round)
            return;
        if (World.HasSingleton<TechAnalyticsData>())
            Send(false, NoDisconnect);
        else
            Log.Error("Tech analytics could be lost!");
    }

    bool IsFirstTime(ref int lastRound)
    {
        // In round 3, a stored 2 gives true and becomes 3; the next call in that round gives
        // false.
        var isFirst = lastRound != _round;
        lastRound = _round;
        return isFirst;
    }

    void Send(bool isRoundStart, int disconnectReason)
    {
        var map = World.Singleton<LoadLevelSystemData>().LoadedSceneHash;
        MessageBroker.Default.Publish(
            World.Singleton<TechAnalyticsData>().Condense() with
            {
                Round = _round,
                BattleId = _battleId,
                Level = map.IsEmpty ? "" : World.Singleton<SceneLibrary>().NameOf(map),
                IsRoundStart = isRoundStart,
                DisconnectReasonCode = disconnectReason,
                BatteryLevel = Battery.Level,
            }
        );
    }
}
