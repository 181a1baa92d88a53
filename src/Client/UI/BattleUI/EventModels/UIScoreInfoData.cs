namespace Pexa.Client.UI.BattleUI;

/// <summary>The kinds of win conditions that a level uses.</summary>
[Flags]
public enum UIWinCondition
{
    None = 0,
    Score = 1,
    Race = 2,
    CoopRace = 4,
    Timer = 8,
}

/// <summary>Score of a player or team, or the score that a round asks for. A greater value ranks higher. Comparisons
/// break ties by the earlier time, but equality ignores the time.</summary>
public readonly record struct UIScoreInfoData(
    UIWinCondition WinCondition,
    int WinScore,
    int RaceCheckpoints,
    NetworkTick PassedTime = default,
    Entity ScoreContributor = default
) : IComparable<UIScoreInfoData>
{
    /// <summary>Index of the tick at which the player passed; the largest value if there is none, so that it sorts
    /// last.</summary>
    public uint PassedIndex => PassedTime.IsValid ? PassedTime.Index : uint.MaxValue;

    /// <summary>Returns the number that counts for the win condition.</summary>
    public int GetCurrentConditionScore()
    {
        if (WinCondition.HasAny(UIWinCondition.CoopRace))
            return WinScore;
        if (WinCondition.HasAny(UIWinCondition.Race))
            return RaceCheckpoints;
        return WinCondition.HasAny(UIWinCondition.Score | UIWinCondition.Timer) ? WinScore : 0;
    }

    public bool Equals(UIScoreInfoData other) =>
        WinCondition == other.WinCondition && WinScore == other.WinScore && RaceCheckpoints == other.RaceCheckpoints;

    public override int GetHashCode() => HashCode.Combine(WinCondition, WinScore, RaceCheckpoints);

    public int CompareTo(UIScoreInfoData other)
    {
        if (RaceCheckpoints != other.RaceCheckpoints)
            return RaceCheckpoints.CompareTo(other.RaceCheckpoints);
        return WinScore != other.WinScore
            ? WinScore.CompareTo(other.WinScore)
            : other.PassedIndex.CompareTo(PassedIndex);
    }

    public static bool operator >(UIScoreInfoData a, UIScoreInfoData b) => a.CompareTo(b) > 0;

    public static bool operator <(UIScoreInfoData a, UIScoreInfoData b) => a.CompareTo(b) < 0;
}
