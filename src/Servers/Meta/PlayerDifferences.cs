using pexaDTO;

namespace Pexa.Servers;

/// <summary>Compares the parts of a player that client and server both compute, whatever the order of their slots.</summary>
public static class PlayerDifferences
{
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

    /// <summary>What the client only takes over from the server.</summary>
    static readonly Dictionary<string, Func<Player, object?>> ToldParts = new()
    {
        ["shop"] = player => player.Shop,
        ["quests"] = player => player.QuestData,
        ["gacha"] = player => player.GachaData,
        ["matches"] = player => player.BattleData,
        ["counters"] = player => player.Counters,
        ["erasure"] = player => player.ScheduledEraseDate,
    };

    /// <summary>Also the parts that the server alone computes: they agree only when no answer or event is on its way.</summary>
    public static IReadOnlyList<string> InAll(Player one, Player other) =>
        [
            .. Between(one, other),
            .. ToldParts.Where(part => !Equals(part.Value(one), part.Value(other))).Select(part => part.Key),
        ];

    /// <summary>The names of the parts that differ.</summary>
    public static IReadOnlyList<string> Between(Player one, Player other) =>
        [.. Parts.Where(part => !part.Value(one).SequenceEqual(part.Value(other))).Select(part => part.Key)];

    static IEnumerable<object?> ItemsOf(PlayerCustomization look) =>
        look.AllCustomizations.SelectMany(kind => kind.Ids.Select(id => (kind.Type, id))).Order().Cast<object>();

    static IEnumerable<object?> LookOf(PlayerCustomization look) =>
        [
            look.AvatarId,
            look.FrameId,
            look.BackgroundId,
            look.VictoryTaunt,
            look.DefeatTaunt,
            .. look.Wheel.OrderBy(slot => slot.Position),
            .. look.Pickups.OrderBy(slot => slot.Pickup),
        ];

    static IEnumerable<object?> StoryOf(RoadmapEntry story) =>
        [story.Level, story.Points, story.Seed, Claims.Describe(story.Rewards)];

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
