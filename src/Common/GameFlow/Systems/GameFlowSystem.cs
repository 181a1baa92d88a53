/*
 * Drives the match as a state machine with one step per update. OnUpdate creates the match entity
 * if needed, hands a copy of GameFlowData to the method for the current state and stores it
 * afterwards; those methods move on through ChangeState. A round passes from Startup through
 * Prepare and Ready to Play and RoundIsOver, which leads back to Startup or to GameIsOver, a state
 * without a step of its own. Ticks such as StartTime serve as timers: an invalid one has not been
 * started, so it has to be cleared before its next use.
 */
using Pexa.Utils.Logging;

namespace Pexa.Common.GameFlow.Systems;

/// <summary>Leads the match through the states of each round: set-up, waiting, countdown, play and results.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<PredictedFixedStepGroup>]
public sealed partial class GameFlowSystem : SystemBase
{
    CalculatedRankingTrait _ranking;
    Query _bots = null!;

    protected override void OnCreate()
    {
        Require<SingleGameOrServerReady>();
        Require<EndRoundTimeoutSettings>();
        Require<SharedDataLoaded>();
        _ranking = new CalculatedRankingTrait(World);
        _bots = PlayerAspect.Query(World).All<BotTag>();
    }

    protected override void OnUpdate()
    {
        var match = World.SingletonEntity<GameFlowData>();
        if (match.IsNull)
        {
            var templates = World.Singleton<GameFlowSpawner>();
            match = World.Instantiate(templates.GameFlowData);
            World.Instantiate(templates.ScoreStorageData);
        }
        // Entities are created and destroyed below, which would invalidate a reference to the state. So this works on a
        // copy.
        var flow = World.Get<GameFlowData>(match);
        // RoundIsOver doesn't read GameFlowSettings, so it can go on without them. Leaving here in
        // another state loses nothing, as the copy is still unchanged.
        if (!World.HasSingleton<GameFlowSettings>() && flow.CurrentState != GameFlowState.RoundIsOver)
            return;
        var now = World.Singleton<NetworkTime>().ServerTick;
        using var commands = World.NewCommands();
        switch (flow.CurrentState)
        {
            case GameFlowState.Startup:
                Startup(ref flow, now);
                break;
            case GameFlowState.Prepare:
                Prepare(ref flow, now);
                break;
            case GameFlowState.Ready:
                Ready(ref flow, now, commands);
                break;
            case GameFlowState.Play:
                Play(ref flow, now);
                break;
            case GameFlowState.RoundIsOver:
                RoundIsOver(ref flow, now, commands);
                break;
        }
        World.Set(match, flow);
        // Uses the state after the step, so the win conditions are switched on in the same update
        // that enters Play and off in the one that leaves it.
        if (World.HasSingleton<WinConditionsData>())
            World.Singleton<WinConditionsData>().Enabled = flow.CurrentState == GameFlowState.Play;
        commands.Playback();
    }

    void ChangeState(ref GameFlowData flow, GameFlowState state, NetworkTick tick)
    {
        flow.StateChangeTick = tick;
        flow.CurrentState = state;
        World.Log($"Game flow changed to {state} state");
    }

    NetworkTick After(NetworkTick now, float seconds) => now.FromTickWithOffsetSeconds(World.Time, seconds);

    LevelStage[] Stages =>
        World.Singleton<LevelTableBlob>().LevelTable.GetStages(World.Singleton<CurrentLevelState>().LevelName);

    void Startup(ref GameFlowData flow, NetworkTick now)
    {
        RequestUtility.NewSimulation(World, new CreateCharacterForPlayersWithoutThem());
        foreach (var row in World.Query<WinnerTag, PassedTag>())
        {
            row.Get<WinnerTag>() = default;
            ref var passed = ref row.Get<PassedTag>();
            passed.IsPassed = false;
            passed.Tick = default;
        }
        // Only the first stage brings dropped players back. In later stages those who lost stay
        // out.
        if (flow.CurrentStage == 0)
            foreach (var row in Query<DroppedTag>())
                row.Get<DroppedTag>().SetDropped(false, flow.Round);
        // The ranking of the last round must not count in this one.
        foreach (var row in Query<Ranking>())
            row.Buffer<Ranking>().Clear();

        flow.EndTime = default;
        // Needs the stage that RoundIsOver has chosen, and sets the limits that Prepare and Play
        // check.
        InitializeRound(ref flow);
        MakeBotsReady();
        ChangeState(ref flow, GameFlowState.Prepare, now);
    }

    void InitializeRound(ref GameFlowData flow)
    {
        var stage = Stages[flow.CurrentStage];
        // Without co-op settings, or with a size of 0, each player is a team. With teams of 2, a
        // stage for 8 teams needs 16 players.
        var teamSize = World.TrySingleton(out CoopSettings coop) ? Math.Max((byte)1, (byte)coop.TeamSize) : (byte)1;
        flow.RoundCtx = new RoundContext
        {
            TeamSize = teamSize,
            TeamsToPass = stage.TeamsToPass,
            TeamsToStart = stage.TeamsToStart,
            PlayersToPassMax = stage.TeamsToPass,
            PlayersToStart = (byte)(stage.TeamsToStart * teamSize),
        };
    }

    void MakeBotsReady()
    {
        foreach (var row in _bots)
        {
            var bot = new PlayerAspect(row);
            if (bot.DroppedTag.IsDropped || bot.ReadyToPlay.Value)
                continue;
            World.Log($"[Bot] {bot.Name.Value} is ready");
            bot.ReadyToPlay.Value = true;
        }
    }

    void Prepare(ref GameFlowData flow, NetworkTick now)
    {
        if (!flow.StartTime.IsValid)
        {
            var settings = World.Singleton<GameFlowSettings>();
            flow.StartTime = After(
                now,
                flow.Round == 1 ? settings.WaitForReadyTimeout : settings.WaitForPlayersLoadedToNextStageTimeout
            );
            if (flow.Round == 1)
                StartBotMatching();
        }
        if (AreAllReady(flow.RoundCtx))
            World.CLog("Start upon readiness", "green");
        else if (now.IsNewerThan(flow.StartTime))
        {
            World.CLogRed("Start on timeout");
            // Bots may still be unready here, such as those requested for pending players. Humans
            // who are not ready don't hold up the start any longer.
            MakeBotsReady();
        }
        else
            return;
        if (World.SingletonEntity<BotMatchingState>() is { IsNull: false } matching)
            World.Destroy(matching);
        // Ready uses the same field for the countdown. Left in place, the waiting limit would be
        // taken for the end of the countdown.
        flow.StartTime = default;
        ChangeState(ref flow, GameFlowState.Ready, now);
    }

    bool AreAllReady(in RoundContext round)
    {
        var participants = 0;
        var ready = 0;
        foreach (var row in World.Query<ReadyToPlay, DroppedTag>())
        {
            if (row.Get<DroppedTag>().IsDropped)
                continue;
            participants++;
            if (row.Get<ReadyToPlay>().Value)
                ready++;
        }
        // If 16 are needed, 16 of 16 are enough, but neither 15 of 15 nor 16 of 17 are; the rest
        // are waited for until the limit.
        return ready == participants && ready >= round.PlayersToStart;
    }

    void StartBotMatching()
    {
        var rule = World
            .Singleton<LevelTableBlob>()
            .LevelTable.Find(World.Singleton<CurrentLevelState>().LevelName)
            .BotMatchingRuleIndex;
        // With a negative index no state is created, so BotMatchingSystem adds no bots while the
        // players are waiting.
        if (rule >= 0)
            World.Create(new BotMatchingState { MatchingRuleIndex = rule });
    }

    void Ready(ref GameFlowData flow, NetworkTick now, CommandBuffer commands)
    {
        if (!flow.StartTime.IsValid)
            flow.StartTime = After(now, World.Singleton<GameFlowSettings>().CutDownTime);
        if (!now.IsNewerThan(flow.StartTime))
            return;
        commands.Create(new LevelResetRequest());
        flow.StartTime = default;
        ChangeState(ref flow, GameFlowState.Play, now);
        // Scores are kept through the results of the last round and cleared only now, so points
        // from the countdown don't count either.
        World.SingletonBuffer<ScoreStorageComponent>().Clear();
    }
}
