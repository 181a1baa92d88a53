/*
 * Counts the players on every update and requests bots through BotSpawnRequest entities, for as
 * long as a BotMatchingState exists; GameFlowSystem creates it in the first round and destroys it
 * when the waiting ends. UpdatePlayerStatus sorts the players into sets by id,
 * SpawnBotsForPendingPlayers replaces those who are still pending, and FillUp decides with two
 * timers whether to call AddBot. The timers and the last ready count live in BotMatchingState,
 * which OnUpdate copies, changes and writes back at the end.
 */
using System.Globalization;
using Pexa.Utils.Logging;

namespace Pexa.Common.GameFlow;

/// <summary>Fills the room with bots while the first round is being prepared: bots replace players who don't join, and
/// more bots are added as time passes.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<SimulationGroup>]
[Before<PredictedGroup>]
public sealed class BotMatchingSystem : SystemBase
{
    /// <summary>
    /// Matched counts the real players from both queries, so it overlaps with the other three
    /// counts, which tell ready, not ready and pending players apart.
    /// </summary>
    public readonly record struct PlayerConnectionStatus(int Matched, int Ready, int NotReady, int Pending);

    /// <summary>
    /// The first four sets are refilled on each update. _replacedPlayers is not cleared, as it
    /// remembers for whom a bot has already been requested.
    /// </summary>
    readonly HashSet<long> _readyPlayers = [],
        _notReadyPlayers = [],
        _pendingPlayers = [],
        _matchedPlayers = [],
        _replacedPlayers = [];
    Query _pending = null!,
        _joined = null!;

    protected override void OnCreate()
    {
        Require<GameFlowData>();
        Require<BotMatchingState>();
        Require<BotMatchingRuleRef>();
        _pending = Query().All<MetaPlayerId>().Off<Joined>();
        _joined = Query().All<MetaPlayerId, ReadyToPlay, Joined>();
    }

    protected override void OnUpdate()
    {
        var playersToStart = World.Singleton<GameFlowData>().RoundCtx.PlayersToStart;
        var entity = World.SingletonEntity<BotMatchingState>();
        var state = World.Get<BotMatchingState>(entity);
        var status = UpdatePlayerStatus();
        // GameFlowSystem creates the state only if the level's rule index is 0 or more, so the
        // index is used here without a check.
        var config = World.SingletonBuffer<BotMatchingRuleRef>()[state.MatchingRuleIndex].Blob;
        if (status.Pending >= 1)
        {
            LogTimers(state, config, status);
            SpawnBotsForPendingPlayers();
        }
        // Taken before the new count is stored, so that FillUp can tell whether the number has
        // changed since the last update.
        var readyBefore = state.ReadyPlayers;
        state.ElapsedTime += DeltaTime;
        state.PhaseBotAdditionTimer += DeltaTime;
        state.GuaranteedBotAdditionTimer += DeltaTime;
        state.ReadyPlayers = status.Ready;
        FillUp(ref state, config, status, playersToStart, readyBefore);
        World.Set(entity, state);
    }

    /// <summary>Adds at most one bot: either because there are fewer players than expected by now, or because the
    /// number hasn't changed for long.</summary>
    void FillUp(
        ref BotMatchingState state,
        BotMatchingConfig config,
        in PlayerConnectionStatus status,
        int playersToStart,
        int readyBefore
    )
    {
        var isBehindPlan = false;
        if (state.PhaseBotAdditionTimer >= config.PhaseBotAdditionInterval)
        {
            // At 12 seconds, with 4 players expected by then and 3 ready, a bot is added. With 4
            // ready nothing is added, but the timer restarts all the same.
            isBehindPlan = state.ReadyPlayers < GetExpectedPlayers(state.ElapsedTime, config.PlayerRequirements);
            if (isBehindPlan)
            {
                LogTimers(state, config, status);
                AddBot(ref state, status, "PhaseBotAdditionTimer");
            }
            state.PhaseBotAdditionTimer = 0;
        }
        // A bot added above also restarts the second timer, and the else keeps that timer from
        // adding another in the same update.
        if (isBehindPlan || readyBefore != status.Ready)
        {
            World.Log("[BotMatchingSystem] number of players changed -> reset GuaranteedBotAdditionTimer");
            state.GuaranteedBotAdditionTimer = 0;
        }
        else if (state.GuaranteedBotAdditionTimer >= config.GuaranteedBotAdditionInterval)
        {
            if (status.Ready < playersToStart)
            {
                LogTimers(state, config, status);
                AddBot(ref state, status, "GuaranteedBotAdditionTimer");
            }
            state.GuaranteedBotAdditionTimer = 0;
        }
    }

    PlayerConnectionStatus UpdatePlayerStatus()
    {
        _readyPlayers.Clear();
        _notReadyPlayers.Clear();
        _pendingPlayers.Clear();
        _matchedPlayers.Clear();
        foreach (var row in _pending)
            AddPlayer(row.Get<MetaPlayerId>(), _pendingPlayers);
        foreach (var row in _joined)
            AddPlayer(row.Get<MetaPlayerId>(), row.Get<ReadyToPlay>().Value ? _readyPlayers : _notReadyPlayers);
        return new PlayerConnectionStatus(
            _matchedPlayers.Count,
            _readyPlayers.Count,
            _notReadyPlayers.Count,
            _pendingPlayers.Count
        );

        void AddPlayer(in MetaPlayerId player, HashSet<long> players)
        {
            players.Add(player.PlayerId);
            if (player.IsRealPlayer)
                _matchedPlayers.Add(player.PlayerId);
        }
    }

    /// <summary>Returns the number from the last entry whose time has come; 0 before the first.</summary>
    public static int GetExpectedPlayers(float elapsed, ReadOnlySpan<BotMatchingRule.PlayerCountOverTime> requirements)
    {
        // Searching from the end needs entries sorted by ascending time. With (0 s, 2), (10 s, 4)
        // and (20 s, 8), an elapsed time of 12 seconds skips the last entry and gives 4.
        for (var i = requirements.Length - 1; i >= 0; i--)
            if (requirements[i].time <= elapsed)
                return requirements[i].expectedPlayers;
        return 0;
    }

    void SpawnBotsForPendingPlayers()
    {
        foreach (var player in _pendingPlayers)
        {
            // Add returns false for an id that is already known, so a player who stays pending
            // over many updates gets one request.
            if (!_replacedPlayers.Add(player))
                continue;
            CreateSpawnBotRequest(player, true, false);
            World.CLog($"[BotMatchingSystem] replacing pending player #{player} with a bot", "green");
        }
    }

    /// <summary>Sets a player who has joined ready, or adds a new bot if there is none.</summary>
    void AddBot(ref BotMatchingState state, in PlayerConnectionStatus status, string reason)
    {
        if (status.NotReady >= 1)
            foreach (var row in World.Query<MetaPlayerId, ReadyToPlay>())
            {
                ref var ready = ref row.Get<ReadyToPlay>();
                if (ready.Value)
                    continue;
                ready.Value = true;
                World.CLog($"[BotMatchingSystem] set #{row.Get<MetaPlayerId>().PlayerId} ready ({reason})", "green");
                // One waiting player per call is enough; a new bot is requested only when nobody
                // could be set ready.
                return;
            }
        CreateSpawnBotRequest(0, false, true);
        World.CLog($"[BotMatchingSystem] added bot ({reason})", "green");
        // Counts the requested bot before it exists. The next update compares this number with the
        // real count, so a bot that is ready by then isn't seen as a change.
        state.ReadyPlayers++;
    }

    void CreateSpawnBotRequest(long playerId, bool replacePlayer, bool setReady) =>
        World.Create(
            new BotSpawnRequest
            {
                ReplacePlayer = replacePlayer,
                PlayerId = playerId,
                ReadyToPlay = setReady,
            }
        );

    void LogTimers(in BotMatchingState state, BotMatchingConfig config, in PlayerConnectionStatus status)
    {
        World.Log(
            string.Create(
                CultureInfo.InvariantCulture,
                $"[BotMatchingSystem] elapsed={state.ElapsedTime:F2}, t1={state.PhaseBotAdditionTimer:F2}/{config.PhaseBotAdditionInterval:F0}, t2={state.GuaranteedBotAdditionTimer:F2}/{config.GuaranteedBotAdditionInterval:F0}"
            )
        );
        World.Log(
            $"[BotMatchingSystem] matched={status.Matched}, ready={status.Ready}, pending={status.Pending}, notReady={status.NotReady}"
        );
    }
}
