namespace Pexa.Common.Bot
{
    public enum SkillLevel
    {
        Weak,
        Medium,
        Hard,
    }

    public enum GameMode
    {
        Deathmatch,
        Race,
        Coin,
    }

    /// <summary>How many bots of a room are how good.</summary>
    public sealed class BotSkillSettings
    {
        public List<BotSkillBracketSettings> Brackets { get; set; } = [];
    }

    public struct BotSkillBracketSettings
    {
        /// <summary>The lowest room rating for which this holds.</summary>
        public int LowerMmrBorder;

        // Relative to each other.
        public int WeakBotProportion;
        public int MediumBotProportion;
        public int HardBotProportion;
    }

    /// <summary>How the points of bots are kept behind those of the players.</summary>
    public struct BotScoreSettings : IComponent
    {
        public float ScoreMultiplierAfterAllPlayersPassed;
        public int ScoreLimitBeforePlayersPassed;
        public bool IgnoreScorePenalty;
        public bool PreventBotsExceedPlayerScore;
    }
}

namespace Pexa.Server.Bot.Settings
{
    /// <summary>How near bots come with an item before they use it.</summary>
    public sealed class AttackDistanceSettings
    {
        public List<AttackDistanceSetting> Items { get; set; } = [];
    }

    /// <summary>Metres.</summary>
    public struct AttackDistanceSetting
    {
        public ItemType Item;
        public float MinDistance;
        public float MaxDistance;
    }
}
