namespace Pexa.Common.GameFlow;

/// <summary>Singleton that exists while the room is being filled with bots.</summary>
public struct BotMatchingState : IComponent
{
    public int MatchingRuleIndex;
    public int ReadyPlayers;
    public float ElapsedTime;
    public float PhaseBotAdditionTimer;
    public float GuaranteedBotAdditionTimer;
}

/// <summary>Element of the list of rules by which rooms are filled. Levels refer to their rule by its index.</summary>
public struct BotMatchingRuleRef : IBufferElement
{
    public BotMatchingConfig Blob;
}

public sealed class BotMatchingConfig
{
    public float PhaseBotAdditionInterval { get; init; }
    public float GuaranteedBotAdditionInterval { get; init; }

    /// <summary>Numbers of ready players that are expected at certain times, sorted by time.</summary>
    public BotMatchingRule.PlayerCountOverTime[] PlayerRequirements { get; init; } = [];
}
