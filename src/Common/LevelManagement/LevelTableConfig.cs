namespace Pexa.Common.LevelManagement;

/// <summary>The table of levels in its authored form.</summary>
public sealed class LevelTableConfig
{
    public Level[] Levels { get; set; } = [];
    public Rating[] Ratings { get; set; } = [];

    /// <summary>Rules for filling rooms with bots, by the names that levels use for them.</summary>
    public Dictionary<string, BotMatchingRule> BotMatchingRules { get; set; } = [];
    public int version { get; set; }

    /// <summary>The levels that players can choose.</summary>
    public IEnumerable<Level> IncludedLevels => Levels.Where(level => level.IncludeInBuild);

    public List<string> GetLevelsList() => [.. IncludedLevels.Select(level => level.Name)];

    public sealed class Level
    {
        public string Name { get; set; } = "";
        public PlayerMode PlayerMode { get; set; }
        public byte TeamSize { get; set; } = 1;
        public ushort MaxRealPlayers { get; set; } = 12;
        public bool IncludeInBuild { get; set; } = true;
        public string BotMatchingRule { get; set; } = "";
        public StageInfo[] Stages { get; set; } = [];
    }

    /// <summary>A stage of a level. Maps are named after their files.</summary>
    public sealed class StageInfo
    {
        public byte TeamsToStart { get; set; }
        public byte TeamsToPass { get; set; }
        public bool RandomizeMapFromMapPool { get; set; }
        public string[] MapPool { get; set; } = [];
        public string[] FakeLevelSelectorMaps { get; set; } = [];
    }

    public sealed class Rating
    {
        public int MinRating { get; set; }
        public int MaxRating { get; set; }
        public int StartBotCount { get; set; }
        public string[] MapPool { get; set; } = [];
    }
}
