namespace Pexa.Common.GameFlow;

/// <summary>Exists while the room is filled up with bots.</summary>
public struct BotMatchingState : IComponent
{
    public int MatchingRuleIndex;
    public int ReadyPlayers;
    public float ElapsedTime;
    public float PhaseBotAdditionTimer;
    public float GuaranteedBotAdditionTimer;
}

/// <summary>The rules by which rooms are filled; levels name theirs by its place in this list.</summary>
public struct BotMatchingRuleRef : IBufferElement
{
    public BotMatchingConfig Blob;
}

public sealed class BotMatchingConfig
{
    public float PhaseBotAdditionInterval { get; init; }
    public float GuaranteedBotAdditionInterval { get; init; }

    /// <summary>How many ready players are expected after how many seconds, in order of time.</summary>
    public BotMatchingRule.PlayerCountOverTime[] PlayerRequirements { get; init; } = [];
}
