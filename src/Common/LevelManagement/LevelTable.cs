namespace Pexa.Common.LevelManagement;

/// <summary>All levels by name, with their stages.</summary>
public sealed class LevelTable
{
    public Dictionary<string, LevelInfo> Levels { get; init; } = [];
    public LevelStage[][] Stages { get; init; } = [];

    public LevelInfo Find(in LevelName level) =>
        Levels.TryGetValue(level.Value.Text, out var info)
            ? info
            : throw new ContentException(
                $"There is no level '{level.Value}'.{Nearest.Hint(level.Value.Text, Levels.Keys)}"
            );

    public LevelStage[] GetStages(in LevelName level) => Stages[Find(level).LevelStageIndex];

    /// <summary>Returns the maps that are shown to the player as the possible ones: first those that can be played,
    /// then those that are only shown.</summary>
    public SerializedSceneHashCollection GetMapPool(in CurrentLevelState level, int stageIndex)
    {
        var stage = GetStages(level.LevelName)[stageIndex];
        var pool = new SerializedSceneHashCollection();
        foreach (var map in stage.MapPool)
            pool.Add(new SerializedSceneHash(map));
        foreach (var map in stage.FakeLevelSelectorMaps)
            pool.Add(new SerializedSceneHash(map));
        return pool;
    }
}

public sealed class LevelInfo
{
    /// <summary>Index of the level's stages in the table. It is also the level's id.</summary>
    public int LevelStageIndex { get; init; }

    /// <summary>Index of the rule by which the room is filled with bots; if negative, it isn't filled.</summary>
    public int BotMatchingRuleIndex { get; init; } = -1;
    public ushort MaxRealPlayers { get; init; } = 12;
    public PlayerMode PlayerMode { get; init; }

    /// <summary>Size of a team in a match on a server. In a local match, everybody plays alone.</summary>
    public byte TeamSize { get; init; } = 1;
    public FixedString64 Name { get; init; }

    /// <summary>Whether the level is only played if it is chosen by its name.</summary>
    public bool IsHidden { get; init; }
}

public sealed class LevelStage
{
    public byte TeamsToStart { get; init; }
    public byte TeamsToPass { get; init; }
    public bool RandomizeMapFromMapPool { get; init; }
    public Hash128[] MapPool { get; init; } = [];

    /// <summary>Maps that are shown among the possible ones, but never played.</summary>
    public Hash128[] FakeLevelSelectorMaps { get; init; } = [];
}

public struct LevelTableBlob : IComponent
{
    public LevelTable LevelTable;
}

/// <summary>The maps and bots for rooms whose rating is in a range.</summary>
public sealed class MatchmakingGroup
{
    public int MinRating { get; init; }

    /// <summary>Upper end of the range; this rating itself is outside.</summary>
    public int MaxRating { get; init; }
    public int StartBotCount { get; init; }
    public Hash128[] MapPool { get; init; } = [];
}

public sealed class MatchmakingGroupPool
{
    public MatchmakingGroup[] Groups { get; init; } = [];
}

public struct MatchmakingGroupsBlob : IComponent
{
    public MatchmakingGroupPool Blob;
}

public struct LevelName
{
    public FixedString64 Value;
}

/// <summary>The options with which a local game was started. An empty name means any level.</summary>
public struct LevelOptions : IComponent
{
    public LevelName LevelName;
    public uint LevelSeed;

    /// <summary>Creates the options for a level and a seed. Small seeds are hashed first, because the map is chosen by
    /// the upper bits of the seed, which are equal for all of them.</summary>
    public static LevelOptions For(string? level, uint seed) =>
        new()
        {
            LevelName = new LevelName { Value = string.IsNullOrWhiteSpace(level) ? "" : level },
            LevelSeed = (uint)Hash128.Of($"level {seed}").Low | 1,
        };
}

/// <summary>The level of the running match.</summary>
public struct CurrentLevelState : IComponent
{
    public LevelName LevelName;
}
