using Engine.Trees;

namespace Pexa.Common.Bot;

/// <summary>The mind of a player that a bot controls.</summary>
public sealed class BotId
{
    public Entity PlayerEntity { get; init; }

    /// <summary>The player's current character: what the tasks look from and act with.</summary>
    public Entity CharacterEntity { get; set; }

    /// <summary>Whether the bot may act.</summary>
    public bool IsActive { get; set; }
    public BehaviorTree BehaviorTree { get; internal set; } = null!;

    /// <summary>Its place among the bots that the match has had; each has ways of its own.</summary>
    public int Number { get; init; }

    /// <summary>Until then, in seconds, it is in a run-up or a jump, and any other deed would be its fall.</summary>
    public float BusyUntil { get; set; }
}
