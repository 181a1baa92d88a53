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

/// <summary>How a player or team stands, or what the round asks for. Greater is better placed. The time breaks ties in that
/// order, but two standings that read the same are equal.</summary>
public readonly record struct UIScoreInfoData(
    UIWinCondition WinCondition,
    int WinScore,
    int RaceCheckpoints,
    NetworkTick PassedTime = default,
    Entity ScoreContributor = default
) : IComparable<UIScoreInfoData>
{
    /// <summary>The larger, the later; the largest of all while there is no such moment.</summary>
    public uint PassedIndex => PassedTime.IsValid ? PassedTime.Index : uint.MaxValue;

    /// <summary>The number that counts in this kind of round.</summary>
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
