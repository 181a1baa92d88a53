/*
 * Decides when a round ends, who stays in and which stage follows. Play runs on each update of its
 * state until time is up or enough teams have won, then fixes the end, updates the ranking and
 * changes to RoundIsOver. RoundIsOver waits for the scene and the results, drops the losers and
 * either starts the next stage through Startup or ends the match in GameIsOver. Both work on the
 * copy of GameFlowData that OnUpdate passes in and writes back, while the helpers read the
 * players' WinnerTag and DroppedTag.
 */
using Pexa.Utils.Logging;

namespace Pexa.Common.GameFlow.Systems;

public sealed partial class GameFlowSystem
{
    void Play(ref GameFlowData flow, NetworkTick now)
    {
        if (!World.HasSingleton<LoadLevelSystemData>())
            return;
        var players = CountPlayers();
        // Startup cleared EndTime, so this runs once per round. A negative play time means no
        // limit.
        if (!flow.EndTime.IsValid)
        {
            var playTime = World.Singleton<GameFlowSettings>().PlayTime;
            flow.EndTime = playTime < 0 ? TimeExtensions.InfiniteTick : After(now, playTime);
            World.Log(
                $"ROUND #{flow.Round} START: totalPlayers={players}, playersToStart={flow.RoundCtx.PlayersToStart}, teamsToPass={flow.RoundCtx.TeamsToPass}"
            );
        }
        flow.RoundCtx.AllRealPlayerPassed = HaveAllHumansWon();
        var winners = CountWinningTeams();
        var stages = Stages;
        // The division drops the remainder: 7 players in teams of 2 count as 3 teams.
        // InitializeRound keeps the team size at 1 or more, so this can't divide by zero.
        flow.LastGameRound = IsLastRound(stages, players, flow.RoundCtx.TeamSize);
        if (flow.EndTime.IsNewerThan(now) && winners < flow.RoundCtx.TeamsToPass)
            return;

        if (winners == 0 && players == 1 && MakeLoneHumanWinner())
            winners = 1;
        flow.EndTime = now;
        // With no winner there is no next stage, so the match ends after this round.
        flow.LastStage = flow.LastGameRound = !TryGetNextStage(stages, flow.CurrentStage, winners, out var next);
        World.Log(
            $"ROUND #{flow.Round} END: currentStage={flow.CurrentStage}, newStage={next}, winners={winners}, total={players}"
        );
        _ranking.UpdateRankingBuffer(World.SingletonBuffer<ScoreStorageComponent>(), World.SingletonBuffer<Ranking>());
        ChangeState(ref flow, GameFlowState.RoundIsOver, now);
    }

    void RoundIsOver(ref GameFlowData flow, NetworkTick now, CommandBuffer commands)
    {
        // Computed in the first update of this state and then kept, as it would otherwise move on
        // with now and not be reached.
        if (!flow.StartNextRoundTime.IsValid)
            flow.StartNextRoundTime = After(
                now,
                SceneLength() + World.Singleton<EndRoundTimeoutSettings>().ShowResultTime
            );
        if (!flow.EndTime.IsValid)
            flow.EndTime = now;
        if (!now.IsNewerThan(flow.StartNextRoundTime))
            return;

        DropLosers(flow.Round);
        if (!TryGetNextStage(Stages, flow.CurrentStage, CountWinningTeams(), out var next) || flow.LastStage)
        {
            ChangeState(ref flow, GameFlowState.GameIsOver, now);
            return;
        }
        // The old tick has already passed; if it stayed, the results of the next round would end
        // at once.
        flow.StartNextRoundTime = default;
        flow.Round++;
        flow.CurrentStage = (byte)next;
        // Players have to report ready again for the next round; Startup does it for the bots.
        foreach (var row in Query<ReadyToPlay>())
            row.Get<ReadyToPlay>().Value = false;
        ChangeState(ref flow, GameFlowState.Startup, now);
        commands.Create(new LevelResetRequest());
    }

    /// <summary>Returns the length of the scene between the rounds, in seconds.</summary>
    float SceneLength()
    {
        var repository = World.Singleton<QualificationStageSettingsRepositoryRef>().SettingsRepository;
        return
            World.TrySingleton(out InterRoundSceneTheme theme)
            && repository.SettingsMap.TryGetValue(theme.Id, out var index)
            ? repository.Settings[index].TotalLength
            : 0;
    }

    void DropLosers(int round)
    {
        foreach (var row in World.Query<WinnerTag, Name, DroppedTag>())
        {
            if (row.Get<WinnerTag>().IsWinner)
                continue;
            row.Get<DroppedTag>().SetDropped(true, round);
            World.Log($"{row.Get<Name>().Value} is dropped ({row.Entity})");
        }
    }

    /// <summary>Finds the next stage that lets fewer teams pass than there are winners. Returns false if there is none,
    /// or no winner.</summary>
    public static bool TryGetNextStage(ReadOnlySpan<LevelStage> stages, int current, int winners, out int next)
    {
        // With 8, 4 and 1 teams to pass, 4 winners of stage 0 skip stage 1, which would eliminate
        // nobody, and go on to stage 2.
        for (next = current + 1; winners > 0 && next < stages.Length; next++)
            if (stages[next].TeamsToPass < winners)
                return true;
        next = current;
        return false;
    }

    /// <summary>Whether this is the last round: either there is only one stage, or so few teams are left that the last
    /// stage can hold them.</summary>
    public static bool IsLastRound(ReadOnlySpan<LevelStage> stages, int players, int teamSize) =>
        stages.Length == 1 || stages[^1].TeamsToStart >= players / teamSize;

    /// <summary>Counts the bots and the connected players who have not been eliminated.</summary>
    byte CountPlayers()
    {
        byte count = 0;
        foreach (var row in World.Query<WinnerTag, DroppedTag, ConnectionLink>())
            if (!row.Get<DroppedTag>().IsDropped && (row.Has<BotTag>() || IsPresent(row)))
                count++;
        return count;
    }

    bool IsPresent(in Row player) => player.Get<ConnectionLink>().IsConnected(World);

    /// <summary>Counts the teams in which all members have won.</summary>
    int CountWinningTeams()
    {
        var count = 0;
        foreach (var row in Query<TeamMember>())
        {
            var members = row.Buffer<TeamMember>();
            // A team without members would otherwise count as a winner, since the loop finds
            // nobody who has not won.
            var haveWon = !members.IsEmpty;
            foreach (var member in members)
                haveWon &= World.TryGet(member.Player, out WinnerTag winner) && winner.IsWinner;
            if (haveWon)
                count++;
        }
        return count;
    }

    bool HaveAllHumansWon()
    {
        var any = false;
        foreach (var row in World.Query<WinnerTag, DroppedTag>())
        {
            if (row.Has<BotTag>() || row.Get<DroppedTag>().IsDropped)
                continue;
            if (!row.Get<WinnerTag>().IsWinner)
                return false;
            any = true;
        }
        // False if no human is left in the round, so bots alone don't count as all having won.
        return any;
    }

    /// <summary>
    /// Relies on the caller to check that one player is left, as it takes the first connected one
    /// it finds. If there is none, it returns false and Play keeps the count of winners at 0.
    /// </summary>
    bool MakeLoneHumanWinner()
    {
        foreach (var row in World.Query().All<MetaPlayerId, DroppedTag>().All<ConnectionLink, WinnerTag>().Build())
        {
            if (row.Get<DroppedTag>().IsDropped || !IsPresent(row))
                continue;
            row.Get<WinnerTag>().IsWinner = true;
            World.Log($"PlayerId={row.Get<MetaPlayerId>().PlayerId} is left alone, make him the winner");
            return true;
        }
        return false;
    }
}
