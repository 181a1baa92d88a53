/*
 * Decides what a match plays and asks for it to be loaded. SelectLevel gives a level name,
 * EnterLevel stores a level in the world, and LoadLevel picks the map for the current stage
 * through SelectLevelMap and writes it into LoadLevelSystemData, from where LevelLoadSystem takes
 * it. Random picks depend on the seed in LevelOptions, so that singleton must exist before one is
 * made. The struct keeps no state of its own between calls.
 */
using Engine.Hosting;

namespace Pexa.Common.LevelManagement;

/// <summary>Chooses the level of a match, and the map of each stage. The same seed leads to the same choice.</summary>
/// <param name="table">The table of levels, for a world that hasn't loaded its own yet.</param>
public readonly struct LoadLevelTrait(World world, LevelTable? table = null)
{
    public readonly record struct LoadLevelResult(
        Hash128 SceneToLoadGuid,
        int LevelToLoadId,
        int CurrentStage,
        int StartBotCount
    );

    /// <summary>
    /// A table that was passed in wins over the one in the world, which is then not needed.
    /// </summary>
    LevelTable Table => table ?? world.Singleton<LevelTableBlob>().LevelTable;
    uint Seed => world.Singleton<LevelOptions>().LevelSeed;

    /// <summary>Returns the level from the options, or a random one for the player mode.</summary>
    public LevelName SelectLevel(PlayerMode playerMode, int playersCount, int teamSize)
    {
        // A requested name skips the filters for player mode and hidden levels. It isn't looked up
        // here: an unknown name fails later, in LevelTable.Find.
        var requested = world.Singleton<LevelOptions>().LevelName;
        if (!requested.Value.IsEmpty)
            return requested;
        var levels = Table.Levels.Values.Where(level => level.PlayerMode == playerMode && !level.IsHidden).ToArray();
        if (levels.Length == 0)
            throw new ContentException($"The level table has no level for {playerMode}.");
        return new LevelName { Value = levels[PickIndex(levels.Length)].Name };
    }

    /// <summary>
    /// Picks from the maps that the stage shares with the group for the room's rating. The bot
    /// count is 0 unless such a group is found in the first stage.
    /// </summary>
    public Hash128 SelectLevelMap(
        LevelTable levelTable,
        in CurrentLevelState level,
        int stageIndex,
        int roomRating,
        out int startBotCount
    )
    {
        startBotCount = 0;
        var stage = levelTable.GetStages(level.LevelName)[stageIndex];
        // The first map is taken without looking at groups, so the bot count stays 0 here. A stage
        // that isn't randomized needs at least one map.
        if (!stage.RandomizeMapFromMapPool || stage.MapPool.Length == 1)
            return stage.MapPool[0];

        var preferred = stage.MapPool;
        if (world.TrySingleton<MatchmakingGroupsBlob>(out var groups))
        {
            Hash128[] groupMaps = [];
            // The lower end belongs to the range and the upper doesn't: with groups 0 to 500 and
            // 500 to 1000, a rating of 500 gets the second. If ranges overlap, the first group
            // wins.
            if (
                groups.Blob.Groups.FirstOrDefault(group =>
                    group.MinRating <= roomRating && roomRating < group.MaxRating
                ) is
                { } group
            )
            {
                Log.Info($"Found group: {group.MinRating}/{group.MaxRating}, targetRating={roomRating}");
                groupMaps = group.MapPool;
                if (stageIndex == 0)
                    startBotCount = group.StartBotCount;
            }
            // With stage maps A, B, C and group maps B, C, D, this leaves B and C. Without a
            // matching group nothing is left, and the whole stage pool is used instead. A bot
            // count that was already set remains.
            preferred = [.. stage.MapPool.Where(groupMaps.Contains)];
            if (preferred.Length == 0)
            {
                Log.Info($"No maps found for rating {roomRating} in {level.LevelName.Value}");
                preferred = stage.MapPool;
            }
        }
        var map = preferred[PickIndex(preferred.Length)];
        Log.Info(
            $"Selected map {map} from {level.LevelName.Value}. seed={Seed}, prefferedMaps.Length={preferred.Length}"
        );
        return map;
    }

    /// <summary>Requests the map of the current stage.</summary>
    public LoadLevelResult LoadLevel(in CurrentLevelState level, int roomRating)
    {
        var table = Table;
        // Before the game flow exists, the first stage is meant.
        var stage = world.TrySingleton<GameFlowData>(out var flow) ? flow.CurrentStage : 0;
        var map = SelectLevelMap(table, level, stage, roomRating, out var startBotCount);
        // Held by reference, so the assignments below are the request itself. LevelLoadSystem acts
        // on it once SceneToLoadGuid isn't empty.
        ref var data = ref world.Singleton<LoadLevelSystemData>();
        data.SceneToLoadGuid = map;
        data.LevelToLoadId = table.Find(level.LevelName).LevelStageIndex;
        return new LoadLevelResult(map, data.LevelToLoadId, stage, startBotCount);
    }

    /// <summary>Sets the level of a match on a server, in the server's world or a client's, and whether it is played in
    /// teams.</summary>
    public void EnterLevel(LevelInfo level)
    {
        world.SetSingleton(new CurrentLevelState { LevelName = new LevelName { Value = level.Name } });
        if (level.TeamSize <= 1)
            return;

        // The number of teams comes from the first stage, so a team level needs at least one.
        var teams = Table.Stages[level.LevelStageIndex][0].TeamsToStart;
        world.SetSingleton(new CoopSettings { TeamSize = level.TeamSize, MaxTeams = teams });
        world.SetSingleton(new IsCoop());
    }

    public void SpawnStartBots(CommandBuffer commands, int startBotCount)
    {
        for (var i = 0; i < startBotCount; i++)
            commands.Create(new BotSpawnRequest { ReadyToPlay = true });
    }

    public void SetupRoomSkillLevel(int rating)
    {
        world.SetSingleton(new RoomSkillRating { Value = rating });
        Log.Info($"RoomSkillRating={rating}");
    }

    /// <summary>
    /// Starts a new generator on each call, so the result depends only on seed and count, not on
    /// earlier picks. Reordering or resizing a pool can change what a seed leads to.
    /// </summary>
    int PickIndex(int count) => new XorShift(Seed).NextInt(count);
}
