/*
 * Builds a snapshot object from the player's message, turning its lists into maps keyed by id or
 * type and gathering points from three separate places into one map keyed by the number of their
 * RoadmapType. The property names, including those taken over from the message, become the names
 * that scripts read once the object is serialized.
 */
using pexaDTO;

namespace Pexa.Servers;

/// <summary>
/// ToDictionary throws on a repeated key, so each list must hold an id or type only once; LootJson
/// merges repeats instead. The nested messages, such as PlayerProgress and its Story, must be set.
/// </summary>
static class Progress
{
    /// <summary>Returns the player's progress in the form that the rule scripts read. The client gives its rules the
    /// same record.</summary>
    public static object Of(Player player) =>
        new
        {
            Heroes = player.Heroes.ToDictionary(
                hero => hero.Id,
                hero => new
                {
                    hero.Level,
                    hero.Cards,
                    hero.PrestigeLevel,
                }
            ),
            Shards = player.HeroShards.ToDictionary(shards => shards.HeroId, shards => shards.Count),
            Currencies = player.Currencies.ToDictionary(balance => balance.Type, balance => balance.Amount),
            player.PlayerProgress.PrestigeTokenPoints,
            player.PlayerProgress.PrestigeTokensClaimed,
            Customizations = player.PlayerCustomization.AllCustomizations.ToDictionary(
                kind => kind.Type,
                kind => kind.Ids
            ),
            Points = new Dictionary<int, int>
            {
                [(int)RoadmapType.RmStyle] = player.PlayerProgress.StylePoints,
                [(int)RoadmapType.RmStory] = player.PlayerProgress.Story.Points,
                [(int)RoadmapType.RmFandraPass] = player.FandraPassSeason.Points,
            },
            TutorialFandraPassLvl = player.FandraPassSeason.TutorialLevel,
            player.BattleData.NumberOfGames,
            HasPremiumFP = player.FandraPassSeason.Paid,
        };
}
