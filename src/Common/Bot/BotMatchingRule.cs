namespace Pexa.Server.Bot;

/// <summary>How a room fills up with bots while it waits, as it is authored. Seconds.</summary>
public sealed class BotMatchingRule
{
    public float phaseBotAdditionInterval { get; set; } = 4;
    public float guaranteedBotAdditionInterval { get; set; } = 8;
    public PlayerCountOverTime[] playerCountOverTime { get; set; } = [];

    /// <summary>How many ready players are expected a while after the start.</summary>
    public struct PlayerCountOverTime
    {
        public float time;
        public int expectedPlayers;
    }

    public BotMatchingConfig Bake() =>
        new()
        {
            PhaseBotAdditionInterval = phaseBotAdditionInterval,
            GuaranteedBotAdditionInterval = guaranteedBotAdditionInterval,
            PlayerRequirements = [.. playerCountOverTime.OrderBy(entry => entry.time)],
        };
}
