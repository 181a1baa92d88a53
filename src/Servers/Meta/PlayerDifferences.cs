/*
 * Two tables map the name of a part to a function that picks its values out of a player; a part
 * differs when the values picked from both players aren't equal. Between goes through the parts
 * that both sides compute and compares them as sequences, element by element, while InAll adds the
 * told parts, each compared as one value. Offline replay writes the names from Between to the log.
 */
using pexaDTO;

namespace Pexa.Servers;

/// <summary>Compares the parts of a player that client and server both compute. The order of list entries doesn't
/// matter.</summary>
public static class PlayerDifferences
{
    /// <summary>
    /// Since the values are compared in sequence, lists such as heroes and shards are sorted by a
    /// key first. Zero balances are left out of the wallet, so 50 of type 1 with 0 of type 2 equals
    /// 50 of type 1 alone. The parts with a helper method pass it an empty message when the player
    /// has none, so that absent and empty count as the same.
    /// </summary>
    static readonly Dictionary<string, Func<Player, IEnumerable<object?>>> Parts = new()
    {
        ["name"] = player => [player.DisplayName],
        ["wallet"] = player => player.Currencies.Where(balance => balance.Amount != 0).OrderBy(balance => balance.Type),
        ["heroes"] = player => [player.Formations?.ActiveHeroId, .. player.Heroes.OrderBy(hero => hero.Id)],
        ["shards"] = player => player.HeroShards.OrderBy(shards => shards.HeroId),
        ["items"] = player => ItemsOf(player.PlayerCustomization ?? new()),
        ["look"] = player => LookOf(player.PlayerCustomization ?? new()),
        ["points"] = player =>
            [
                player.PlayerProgress?.StylePoints,
                player.PlayerProgress?.PrestigeTokenPoints,
                player.PlayerProgress?.PrestigeTokensClaimed,
            ],
        ["roadmap"] = player =>
            [player.OrtellPathRewardHistory?.Seed, Claims.Describe(player.OrtellPathRewardHistory?.Rewards)],
        ["story"] = player => StoryOf(player.PlayerProgress?.Story ?? new()),
        ["pass"] = player => SeasonOf(player.FandraPassSeason ?? new()),
        ["quest claims"] = player =>
            [
                player.QuestData?.Seed,
                .. player.QuestData?.Quests.Where(quest => quest.Done).Select(quest => quest.Id) ?? [],
            ],
        ["free offers"] = player => [Claims.Describe(player.FreeOffers?.Claimed)],
        ["ads"] = player =>
            [player.PlayerAds?.Seed, .. player.PlayerAds?.AdEntries.OrderBy(entry => entry.Place).AsEnumerable() ?? []],
        ["orders"] = player => [.. player.PendingOrders?.Orders.Select(order => order.Id).Order().AsEnumerable() ?? []],
    };

    /// <summary>The parts that the server alone computes, and the client only copies.</summary>
    static readonly Dictionary<string, Func<Player, object?>> ToldParts = new()
    {
        ["shop"] = player => player.Shop,
        ["quests"] = player => player.QuestData,
        ["gacha"] = player => player.GachaData,
        ["matches"] = player => player.BattleData,
        ["counters"] = player => player.Counters,
        ["erasure"] = player => player.ScheduledEraseDate,
    };

    /// <summary>Returns the names of all parts that differ, including those that the server alone computes. The latter
    /// only agree while no answer or event is on its way to the client.</summary>
    public static IReadOnlyList<string> InAll(Player first, Player second) =>
        [
            .. Between(first, second),
            .. ToldParts.Where(part => !Equals(part.Value(first), part.Value(second))).Select(part => part.Key),
        ];

    /// <summary>Returns the names of the parts that differ, among those that client and server both compute.</summary>
    public static IReadOnlyList<string> Between(Player first, Player second) =>
        [.. Parts.Where(part => !part.Value(first).SequenceEqual(part.Value(second))).Select(part => part.Key)];

    /// <summary>
    /// Flattens the kinds to pairs sorted by type, then id, so neither the order nor the grouping
    /// of entries counts: type 2 with ids 7 and 3 and type 1 with id 5 give (1, 5), (2, 3), (2, 7).
    /// A kind without ids adds nothing.
    /// </summary>
    static IEnumerable<object?> ItemsOf(PlayerCustomization customization) =>
        customization
            .AllCustomizations.SelectMany(kind => kind.Ids.Select(id => (kind.Type, id)))
            .Order()
            .Cast<object>();

    /// <summary>
    /// The single choices are compared by their place in this list, while wheel and pickup slots
    /// are sorted by the key that identifies the slot.
    /// </summary>
    static IEnumerable<object?> LookOf(PlayerCustomization customization) =>
        [
            customization.AvatarId,
            customization.FrameId,
            customization.BackgroundId,
            customization.VictoryTaunt,
            customization.DefeatTaunt,
            .. customization.Wheel.OrderBy(slot => slot.Position),
            .. customization.Pickups.OrderBy(slot => slot.Pickup),
        ];

    /// <summary>
    /// Rewards are compared by what Claims.Describe makes of them, not as raw messages.
    /// </summary>
    static IEnumerable<object?> StoryOf(RoadmapEntry story) =>
        [story.Level, story.Points, story.Seed, Claims.Describe(story.Rewards)];

    /// <summary>
    /// Common and paid claims stay separate elements, so a claim made on the wrong track shows up
    /// as a difference.
    /// </summary>
    static IEnumerable<object?> SeasonOf(FandraPassPlayerSeason season) =>
        [
            season.Id,
            season.Level,
            season.Points,
            season.Seed,
            season.Paid,
            season.InfiniteRewards,
            season.InfiniteRewardsPerPeriod,
            Claims.Describe(season.CommonRewards),
            Claims.Describe(season.PaidRewards),
        ];
}
