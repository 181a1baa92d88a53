namespace Pexa.Server.WinConditions.Conditions;

public static class ScoreConditions
{
    /// <summary>Always false.</summary>
    [WinCondition(WinConditionType.Score_PassAchieved)]
    public static bool PassAchieved(
        in WinConditionCharacterAspect character,
        in ConditionValue value,
        ref GameModeContext context
    ) => false;

    /// <summary>Compares the team's score with the value.</summary>
    [WinCondition(WinConditionType.Score_Value)]
    public static bool Value(
        in WinConditionCharacterAspect character,
        in ConditionValue value,
        ref GameModeContext context
    ) =>
        context.TryGetTeamId(character, out var team)
        && value.Compare(team < context.ScoreStorage.Length ? context.ScoreStorage[team].score : 0);

    /// <summary>Whether the team's rank is high enough to pass, by the latest ranking.</summary>
    [WinCondition(WinConditionType.Score_Top_N_After_Time)]
    public static bool Score_Top_N_After_Time(
        in WinConditionCharacterAspect character,
        in ConditionValue value,
        ref GameModeContext context
    )
    {
        if (!context.TryGetTeamId(character, out var team))
            return false;
        foreach (ref readonly var entry in context.Rankings.Span)
            if (entry.TeamId == team)
                return entry.Place > 0 && entry.Place <= context.RoundCtx.TeamsToPass;
        return false;
    }
}

public static class RaceCondition
{
    /// <summary>Whether the team has passed the last checkpoint of the last lap.</summary>
    [WinCondition(WinConditionType.Race)]
    public static bool Race(
        in WinConditionCharacterAspect character,
        in ConditionValue value,
        ref GameModeContext context
    )
    {
        var race = context.RaceContext;
        return context.TryGetTeamId(character, out var team)
            && race.RaceStorage.Exists
            && (team < race.RaceStorage.Length ? race.RaceStorage[team].PointIndex : 0) == race.CheckpointCount;
    }

    /// <summary>Whether the team is among the first that finished. False until enough teams have finished or time is
    /// up.</summary>
    [WinCondition(WinConditionType.Race_Coop)]
    public static bool RaceCoop(
        in WinConditionCharacterAspect character,
        in ConditionValue value,
        ref GameModeContext context
    )
    {
        var race = context.RaceContext;
        return race.IsAvailableToTeamCheck
            && context.TryGetTeamId(character, out var team)
            && race.TeamOrder[..Math.Min(race.TeamsToPass, race.TeamOrder.Length)].Contains(team);
    }
}

public static class BotConditions
{
    /// <summary>Lets bots win once all human players have passed, one bot in each tick.</summary>
    [WinCondition(WinConditionType.Bot_Win_When_Players_Passed)]
    public static bool Bot_Win_When_Players_Passed(
        in WinConditionCharacterAspect character,
        in ConditionValue value,
        ref GameModeContext context
    ) => character.IsBot && context.AllRealPlayerPassed && --context.BotsWinThisFrame >= 0;
}
