namespace Pexa.Common.Score;

/// <summary>Marks the entity that holds the scores.</summary>
public struct ScoreStorage : IComponent;

/// <summary>The score of a team, and the player who changed it last. The index in the list is the team's id.</summary>
[Sync]
public struct ScoreStorageComponent : IBufferElement
{
    public int score;
    public Entity ScoreContributor;

    public void Reset() => this = default;
}

/// <summary>On a player: how the player's changes to the team's score are limited.</summary>
public struct ScorePolicy : IComponent
{
    /// <summary>If above 0, a change that would reach this score is ignored.</summary>
    public int Limit;
    public float Multiplier;
    public bool IgnorePenalty;

    public readonly bool HasLimit => Limit > 0;

    public static ScorePolicy Default => new() { Multiplier = 1 };
}

/// <summary>Request to change the score of a player's team.</summary>
public struct AddScoreRequest : IComponent
{
    public Entity Player;
    public int Score;

    /// <summary>The item with which the points were earned; None for all others.</summary>
    public ItemType Item;
}

/// <summary>Element of a match server's list of what has changed the scores in this tick. Its statistics read it; other
/// worlds have no such list.</summary>
public struct ScoreChange : IBufferElement
{
    public Entity Player;
    public int Points;
    public ItemType Item;
}

/// <summary>On a character who has picked up coins: the points for them, which have not been added yet.</summary>
public struct AddCoinScoreRequest : IComponent
{
    public Entity Player;
    public int Score;
}

/// <summary>Element of the ranking of teams, as it was last calculated.</summary>
public struct Ranking : IBufferElement
{
    /// <summary>Rank from 1, which equal teams share; 0 until the team has been ranked.</summary>
    public int Place;
    public Entity Team;
    public int TeamId;
    public int Score;

    /// <summary>In a race, the tick at which the team reached its last checkpoint.</summary>
    public uint PassedTime;
}
