/*
 * Reads the level table from JSON, checks its references and converts it into the data that a
 * world uses. Read adds the listed levels first, then a hidden level for each map whose name is
 * still free, and last the rating groups and bot rules. Levels refer to their stages and bot rule
 * by index, so the order of those lists must not change between Read and AddTo. A broken reference
 * throws a ContentException, and no table is returned.
 */
using Engine.Scenes;

namespace Pexa.Common.Match;

/// <summary>The table of levels from <c>content/levels/table.json</c>. Each map can also be played by its own name, as
/// a level with one stage.</summary>
public sealed class LevelTableFile
{
    readonly BotMatchingConfig[] _botRules;

    LevelTableFile(LevelTable table, MatchmakingGroupPool groups, BotMatchingConfig[] botRules, LevelTableConfig config)
    {
        Table = table;
        Groups = groups;
        _botRules = botRules;
        Config = config;
    }

    public LevelTable Table { get; }
    public MatchmakingGroupPool Groups { get; }
    public LevelTableConfig Config { get; }

    public static LevelTableFile Read(AuthoredJson json, ContentFolder content, string file, SceneLibrary library)
    {
        var data = json.Read<LevelTableConfig>(content, file);
        var path = content.PathOf(file);
        // A level stores its bot rule as a position in this list. The baked rules come from the
        // values of the same dictionary, so position 2 here is also element 2 of the baked array.
        var rules = data.BotMatchingRules.Keys.ToList();
        var levels = new Dictionary<string, LevelInfo>();
        var stages = new List<LevelStage[]>();
        foreach (var level in data.Levels)
        {
            // Checked before anything is added, so a stage made from a listed level has at least
            // one map to choose from.
            if (level.Stages.Length == 0 || level.Stages.Any(stage => stage.MapPool.Length == 0))
                throw new ContentException(
                    $"{path}: level '{level.Name}' needs stages, and each stage at least one map."
                );
            Add(
                level.Name,
                level,
                [
                    .. level.Stages.Select(stage => new LevelStage
                    {
                        TeamsToStart = stage.TeamsToStart,
                        TeamsToPass = stage.TeamsToPass,
                        RandomizeMapFromMapPool = stage.RandomizeMapFromMapPool,
                        MapPool = Maps(stage.MapPool),
                        FakeLevelSelectorMaps = Maps(stage.FakeLevelSelectorMaps),
                    }),
                ],
                !level.IncludeInBuild
            );
        }
        // A map that is played by its own name is for as many players as the largest stage that uses it.
        foreach (
            var (level, stage, map) in data
                .Levels.SelectMany(level =>
                    level.Stages.SelectMany(stage => stage.MapPool.Select(map => (level, stage, map)))
                )
                .OrderByDescending(use => use.stage.TeamsToStart)
        )
            if (!levels.ContainsKey(map))
                Add(
                    map,
                    level,
                    [
                        new LevelStage
                        {
                            // If a map is used by stages for 8 and 16 teams, the one for 16 comes
                            // first and the other is skipped, as the name is then taken. With
                            // equal numbers the earlier use in the table wins, because the sort is
                            // stable. The other level settings come from the level of that use.
                            TeamsToStart = stage.TeamsToStart,
                            TeamsToPass = stage.TeamsToPass,
                            MapPool = Maps([map]),
                        },
                    ],
                    true
                );
        // Evaluated only when it is spread into the array below, so an unknown map in a group
        // throws there.
        var groups = data.Ratings.Select(group => new MatchmakingGroup
        {
            MinRating = group.MinRating,
            MaxRating = group.MaxRating,
            StartBotCount = group.StartBotCount,
            MapPool = Maps(group.MapPool),
        });
        return new LevelTableFile(
            new LevelTable { Levels = levels, Stages = [.. stages] },
            new MatchmakingGroupPool { Groups = [.. groups] },
            [.. data.BotMatchingRules.Values.Select(rule => rule.Bake())],
            data
        );

        void Add(string name, LevelTableConfig.Level level, LevelStage[] levelStages, bool isHidden = false)
        {
            // IndexOf gives -1 for a name that is not in the list. That is accepted for an empty
            // name, where -1 stands for no rule, while any other unknown name throws.
            var rule = rules.IndexOf(level.BotMatchingRule);
            if (rule < 0 && level.BotMatchingRule.Length > 0)
                throw new ContentException(
                    $"{path}: level '{name}' names the bot rule '{level.BotMatchingRule}'.{Nearest.Hint(level.BotMatchingRule, rules)}"
                );
            // Takes the stage index before the stages are appended: the first level gets 0 and its
            // array lands at 0, the second gets 1. Appending first would make each level point to
            // the next one's stages.
            var info = new LevelInfo
            {
                Name = name,
                LevelStageIndex = stages.Count,
                BotMatchingRuleIndex = rule,
                MaxRealPlayers = level.MaxRealPlayers,
                PlayerMode = level.PlayerMode,
                TeamSize = level.TeamSize,
                IsHidden = isHidden,
            };
            // Only a listed level can fail here, since the loop over the maps skips names that are
            // taken.
            if (!levels.TryAdd(name, info))
                throw new ContentException($"{path}: there are two levels '{name}'.");
            stages.Add(levelStages);
        }

        // Converts map names to hashes in the same order, keeping duplicates, and throws at the
        // first name that the library lacks. An empty array stays empty.
        Hash128[] Maps(string[] names) =>
            [
                .. names.Select(name =>
                    library.Has(Hash128.Of(name))
                        ? Hash128.Of(name)
                        : throw new ContentException(
                            $"{path}: there is no map '{name}'.{Nearest.Hint(name, library.Names)}"
                        )
                ),
            ];
    }

    /// <summary>
    /// Adds the rules in array order, which keeps each BotMatchingRuleIndex valid as an index into
    /// the buffer.
    /// </summary>
    public void AddTo(World world)
    {
        world.Create(new LevelTableBlob { LevelTable = Table });
        world.Create(new MatchmakingGroupsBlob { Blob = Groups });
        var rules = world.AddBuffer<BotMatchingRuleRef>(world.Create());
        foreach (var rule in _botRules)
            rules.Add(new BotMatchingRuleRef { Blob = rule });
    }
}
