namespace Pexa.Server.Bot;

/// <summary>Authored rule for how a room fills up with bots while it waits for players. Times are in seconds.</summary>
public sealed class BotMatchingRule
{
    public float phaseBotAdditionInterval { get; set; } = 4;
    public float guaranteedBotAdditionInterval { get; set; } = 8;
    public PlayerCountOverTime[] playerCountOverTime { get; set; } = [];

    /// <summary>Number of ready players that is expected at a time after the start.</summary>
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
