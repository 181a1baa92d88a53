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

    /// <summary>Shares of weak, medium and hard bots, by the rating of the room.</summary>
    public sealed class BotSkillSettings
    {
        public List<BotSkillBracketSettings> Brackets { get; set; } = [];
    }

    public struct BotSkillBracketSettings
    {
        /// <summary>The lowest room rating to which these proportions apply.</summary>
        public int LowerMmrBorder;

        // The proportions are relative to each other.
        public int WeakBotProportion;
        public int MediumBotProportion;
        public int HardBotProportion;
    }

    /// <summary>Rules that keep the scores of bots below those of the players.</summary>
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
    /// <summary>Distances at which bots use an item.</summary>
    public sealed class AttackDistanceSettings
    {
        public List<AttackDistanceSetting> Items { get; set; } = [];
    }

    /// <summary>Distances are in metres; within them the bot uses the item.</summary>
    public struct AttackDistanceSetting
    {
        public ItemType Item;
        public float MinDistance;
        public float MaxDistance;
    }
}
