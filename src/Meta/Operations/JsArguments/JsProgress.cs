using Pexa.Meta.Models.Common;
using Pexa.Meta.Models.Hero;

namespace Pexa.Meta.Operations;

/// <summary>Marks a record that is passed to rule functions as an argument, so that its conversion to JSON is prepared
/// at the start. The scripts read its members by their exact names, including their case.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class JsArgumentAttribute : Attribute;

/// <summary>The player's progress in the form that the rule scripts read.</summary>
/// <param name="Customizations">The ids of owned items by type. Free slots are -1.</param>
/// <param name="Points">Points by <see cref="RoadmapType"/>.</param>
[JsArgument]
public readonly record struct JsProgress(
    JsDictionary<int, HeroState> Heroes,
    JsDictionary<int, int> Shards,
    JsDictionary<int, int> Currencies,
    int PrestigeTokenPoints,
    int PrestigeTokensClaimed,
    JsDictionary<int, int[]> Customizations,
    JsDictionary<int, int> Points,
    int TutorialFandraPassLvl,
    int NumberOfGames,
    bool HasPremiumFP
);

public static class JsProgressHelper
{
    public static JsProgress GetJsProgress(this Player player) =>
        new(
            JsHelper.GetHeroesJs(player),
            JsHelper.GetShardsJs(player),
            JsHelper.CurrencyToJs(player),
            player.PlayerProgress.PrestigeTokenPoints,
            player.PlayerProgress.PrestigeTokensClaimed,
            JsHelper.GetProfileCustomizationJs(player),
            new JsDictionary<int, int>
            {
                [(int)RoadmapType.RM_STYLE] = player.PlayerProgress.StylePoints,
                [(int)RoadmapType.RM_STORY] = player.PlayerProgress.Story.Points,
                [(int)RoadmapType.RM_FANDRA_PASS] = player.FandraPassSeason.Points,
            },
            player.FandraPassSeason.TutorialLevel,
            player.BattleData.NumberOfGames,
            player.FandraPassSeason.Paid
        );
}
