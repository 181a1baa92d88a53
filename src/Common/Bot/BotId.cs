using Engine.Trees;

namespace Pexa.Common.Bot;

/// <summary>The state of a bot that controls a player.</summary>
public sealed class BotId
{
    public Entity PlayerEntity { get; init; }

    /// <summary>The player's current character, which the tasks observe and control.</summary>
    public Entity CharacterEntity { get; set; }

    /// <summary>Whether the bot may act.</summary>
    public bool IsActive { get; set; }
    public BehaviorTree BehaviorTree { get; internal set; } = null!;

    /// <summary>How many bots the match had before this one. The number gives each bot its own side of a
    /// path.</summary>
    public int Number { get; init; }

    /// <summary>Time in seconds until which the bot is in a run-up or a jump, during which any other action would make
    /// it fall.</summary>
    public float BusyUntil { get; set; }
}
