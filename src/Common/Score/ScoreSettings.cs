namespace Pexa.Common.Score;

public struct KillScoreSettings : IComponent
{
    public int DeathPenalty;
    public int SuicidePenalty;

    /// <summary>Seconds after a hit during which a death counts for the one who hit.</summary>
    public float NonSuicideTimeout;
}

public struct KnockoutScoreSettings : IComponent
{
    public int KnockoutPenalty;
}

/// <summary>Points by a number: a score group, an item type.</summary>
public sealed class ScoreMap
{
    public Dictionary<int, int> Map { get; init; } = [];
}

/// <summary>Points for a hit, by the score group of the reaction that it caused.</summary>
public struct HitReactionScoreComponent : IComponent
{
    public ScoreMap? ScoreMap;

    public readonly int GetScore(int scoreGroup) => ScoreMap?.Map.GetValueOrDefault(scoreGroup) ?? 0;
}

/// <summary>Points for a kill, by the item that made it.</summary>
public struct AddedKillScoreByItem : IComponent
{
    public ScoreMap? ScoreMap;

    public readonly int GetScore(int itemType) => ScoreMap?.Map.GetValueOrDefault(itemType) ?? 0;
}

/// <summary>On a hazard: the points for a kill by it, whatever item the victim was hit with before.</summary>
public struct HazardKillScore : IComponent
{
    public int Points;
}

/// <summary>Score groups whose hit has already been paid for as a kill.</summary>
public struct LethalHitScoreTable : IComponent
{
    public LethalHitScoreData? ScoreMap;
}

public sealed class LethalHitScoreData
{
    public int[] Types { get; init; } = [];
}

/// <summary>Points grow as time runs out: which entry of the table is in force. A round starts with the last one and
/// moves down.</summary>
public struct ScorePlaytimeMultipliers : IComponent
{
    public bool ApplyToCollectables;
    public int Index;
    public ScorePlaytimeMultipliersData Data;

    public readonly float Current => Data.Multipliers[Index].Multiplier;
}

public sealed class ScorePlaytimeMultipliersData
{
    /// <summary>By ascending time left.</summary>
    public ScoreMultiplierByPlaytime[] Multipliers { get; init; } = [];
}

public record struct ScoreMultiplierByPlaytime
{
    /// <summary>Seconds left at which this entry takes over.</summary>
    public float Playtime;
    public float Multiplier;
    public bool EnablePopupNotification;
    public FixedString32 NotificationText;
    public bool EnableCounterNotification;
    public FixedString32 CounterStateAlias;
    public bool EnableTimerHighlight;
}
