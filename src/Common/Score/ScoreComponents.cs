namespace Pexa.Common.Score;

/// <summary>Marks the entity that keeps the scores.</summary>
public struct ScoreStorage : IComponent;

/// <summary>The score of the team whose id is the element's place, and the player who changed it last.</summary>
[Sync]
public struct ScoreStorageComponent : IBufferElement
{
    public int score;
    public Entity ScoreContributor;

    public void Reset() => this = default;
}

/// <summary>On a player: how changes of its making count.</summary>
public struct ScorePolicy : IComponent
{
    /// <summary>Above 0: a change that would reach it is refused whole.</summary>
    public int Limit;
    public float Multiplier;
    public bool IgnorePenalty;

    public readonly bool HasLimit => Limit > 0;

    public static ScorePolicy Default => new() { Multiplier = 1 };
}

/// <summary>Asks for a change of the score of a player's team.</summary>
public struct AddScoreRequest : IComponent
{
    public Entity Player;
    public int Score;
}

/// <summary>On a character that has picked up coins.</summary>
public struct AddCoinScoreRequest : IComponent
{
    public Entity Player;
    public int Score;
}

/// <summary>The teams in order, as they stood when it was last made up.</summary>
public struct Ranking : IBufferElement
{
    /// <summary>From 1; shared by teams that are level. 0 until placed.</summary>
    public int Place;
    public Entity Team;
    public int TeamId;
    public int Score;

    /// <summary>In a race, the tick at which the team reached its last checkpoint.</summary>
    public uint PassedTime;
}
