namespace Pexa.Common.Score;

public struct KillScoreSettings : IComponent
{
    public int DeathPenalty;
    public int SuicidePenalty;

    /// <summary>Seconds after a hit during which a death counts as a kill by the attacker.</summary>
    public float NonSuicideTimeout;
}

public struct KnockoutScoreSettings : IComponent
{
    public int KnockoutPenalty;
}

/// <summary>Points by a number, which is a score group or an item type.</summary>
public sealed class ScoreMap
{
    public Dictionary<int, int> Map { get; init; } = [];
}

/// <summary>Points for a hit, by the score group of the reaction to it.</summary>
public struct HitReactionScoreComponent : IComponent
{
    public ScoreMap? ScoreMap;

    public readonly int GetScore(int scoreGroup) => ScoreMap?.Map.GetValueOrDefault(scoreGroup) ?? 0;
}

/// <summary>Points for a kill, by the item with which it was made.</summary>
public struct AddedKillScoreByItem : IComponent
{
    public ScoreMap? ScoreMap;

    public readonly int GetScore(int itemType) => ScoreMap?.Map.GetValueOrDefault(itemType) ?? 0;
}

/// <summary>Score groups of hits that already include the points for the kill.</summary>
public struct LethalHitScoreTable : IComponent
{
    public LethalHitScoreData? ScoreMap;
}

public sealed class LethalHitScoreData
{
    public int[] Types { get; init; } = [];
}

/// <summary>Multiplies points when little time is left. A round starts with the last entry of the table, and moves
/// towards the first as time passes.</summary>
public struct ScorePlaytimeMultipliers : IComponent
{
    public bool ApplyToCollectables;
    public int Index;
    public ScorePlaytimeMultipliersData Data;

    public readonly float Current => Data.Multipliers[Index].Multiplier;
}

public sealed class ScorePlaytimeMultipliersData
{
    /// <summary>Entries, sorted by the time left.</summary>
    public ScoreMultiplierByPlaytime[] Multipliers { get; init; } = [];
}

public record struct ScoreMultiplierByPlaytime
{
    /// <summary>Seconds left from which on this entry applies.</summary>
    public float Playtime;
    public float Multiplier;
    public bool EnablePopupNotification;
    public FixedString32 NotificationText;
    public bool EnableCounterNotification;
    public FixedString32 CounterStateAlias;
    public bool EnableTimerHighlight;
}
