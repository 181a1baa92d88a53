namespace Pexa.Common.LevelManagement;

/// <summary>All levels by name, and the stages of each.</summary>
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

    /// <summary>What the player may see as the choice of maps: those that can be played first.</summary>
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
    /// <summary>Place of the level's stages in the table; also the level's id.</summary>
    public int LevelStageIndex { get; init; }

    /// <summary>Negative: the room is not filled with bots while it waits.</summary>
    public int BotMatchingRuleIndex { get; init; } = -1;
    public ushort MaxRealPlayers { get; init; } = 12;
    public PlayerMode PlayerMode { get; init; }

    /// <summary>On a server. Without one everybody plays alone.</summary>
    public byte TeamSize { get; init; } = 1;
    public FixedString64 Name { get; init; }

    /// <summary>Only played when it is asked for by name.</summary>
    public bool IsHidden { get; init; }
}

public sealed class LevelStage
{
    public byte TeamsToStart { get; init; }
    public byte TeamsToPass { get; init; }
    public bool RandomizeMapFromMapPool { get; init; }
    public Hash128[] MapPool { get; init; } = [];

    /// <summary>Shown among the maps to choose from, never played.</summary>
    public Hash128[] FakeLevelSelectorMaps { get; init; } = [];
}

public struct LevelTableBlob : IComponent
{
    public LevelTable LevelTable;
}

/// <summary>Maps and bots for rooms of a rating.</summary>
public sealed class MatchmakingGroup
{
    public int MinRating { get; init; }

    /// <summary>No longer part of the group.</summary>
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

/// <summary>What a local game was started with. An empty name means any level.</summary>
public struct LevelOptions : IComponent
{
    public LevelName LevelName;
    public uint LevelSeed;

    /// <summary>Maps are chosen by the upper digits of a seed, and those of small numbers are all alike: so it is
    /// spread.</summary>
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
