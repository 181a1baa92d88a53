namespace Pexa.Meta.PresentationModels;

public enum LeaderboardPlayerLabelState
{
    Default,
    NextPlaces,
    TopPlaces,
    Passed,
    Finished,
    Cup,
}

public sealed record CoreLeaderboardConfig(
    CoreLeaderboardConfig.PlaceVisualSettings[] Places,
    bool SaveLeaderboardStateBetweenRounds,
    bool SaveLeaderboardStateBetweenSessions,
    bool OpenLeaderboardEveryRound
)
{
    /// <summary>Returns the state of the highest threshold that the score has reached.</summary>
    public LeaderboardPlayerLabelState GetState(int currentScore, int maxScore)
    {
        if (maxScore == 0)
            return LeaderboardPlayerLabelState.Default;
        var share = (float)currentScore / maxScore;
        for (var i = Places.Length - 1; i >= 0; i--)
            if (Places[i].PercentagesToStartState <= share)
                return Places[i].State;
        Log.Error($"There is no LeaderboardPlayerLabelState for {currentScore}/{maxScore}");
        return LeaderboardPlayerLabelState.Default;
    }

    public LeaderboardPlayerLabelState GetCoopRaceState(bool isFinishedTeam) =>
        isFinishedTeam ? LeaderboardPlayerLabelState.Finished : LeaderboardPlayerLabelState.Default;

    public bool OpenLeaderboardOnRound(int round) => OpenLeaderboardEveryRound;

    /// <param name="PercentagesToStartState">The score from which the state applies, as a share
    /// of the highest score: 1 is all of it.</param>
    public readonly record struct PlaceVisualSettings(LeaderboardPlayerLabelState State, float PercentagesToStartState);
}
