/*
 * Wraps a loot and the reason it was given, and derives from it what the reward windows display.
 * The derived properties read Loot anew on each access, so they follow a merge without being
 * refreshed. MergeWithAdvertisement replaces Loot with a clone and then adds the advertisement's
 * loot to it, kind by kind.
 */
using Kestro.QuibGF.State.Container;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.State;

namespace Pexa.Meta.PresentationModels;

public interface IRewardInfoFactory
{
    IRewardInfo Create(pexaDTO.Loot loot, AssetsChangeReason reason);
}

public sealed class RewardInfoFactory(IRewardDataFactory rewardDataFactory) : IRewardInfoFactory
{
    public IRewardInfo Create(pexaDTO.Loot loot, AssetsChangeReason reason) =>
        new RewardInfo(loot, reason, rewardDataFactory);
}

public sealed class RewardInfo(pexaDTO.Loot loot, AssetsChangeReason reason, IRewardDataFactory rewardDataFactory)
    : IRewardInfo
{
    public pexaDTO.Loot Loot { get; set; } = loot;
    public AssetsChangeReason Reason => reason;
    /// <summary>
    /// Builds new reward data on each access, so models made before a merge keep the old amounts
    /// and have to be created again.
    /// </summary>
    public IEnumerable<RewardData> AllRewards => rewardDataFactory.Create(Loot, isHidden: false);
    public IEnumerable<int> AllCurrencyTypes => Loot.Currencies.Select(currency => currency.Type).Distinct();
    public pexaDTO.AdPlace Advertisement => Loot.AdObject;
    public int PrestigeTokenPoints => Loot.PrestigeTokenPoints;
    public int StylePoints => Loot.GetPoints(RoadmapType.RM_STYLE);

    /// <summary>
    /// Adds the loot of an advertisement to this reward. Style points are added only if the reward has some already.
    /// </summary>
    public void MergeWithAdvertisement(pexaDTO.Loot loot, IReadOnlyStateContainer<Player> state)
    {
        // Copies both, since either loot may be a cached answer of the rule scripts that is used elsewhere too.
        Loot = Loot.Clone();
        var extra = loot.Clone();

        // Zero amounts are filtered out, so they can't add an empty entry to the reward. Only
        // currencies, shards, cards, prestige token points and style points are carried over;
        // other kinds of loot in the advertisement are ignored.
        Merge(
            Loot.Currencies,
            extra.Currencies.Where(currency => currency.Amount != 0),
            currency => currency.Type,
            (sum, more) => sum.Amount += more.Amount
        );
        Merge(
            Loot.Shards,
            extra.Shards.Where(shards => shards.Count != 0),
            shards => shards.HeroId,
            (sum, more) => sum.Count += more.Count
        );
        Merge(
            Loot.Cards,
            extra.Cards.Where(cards => cards.Count != 0),
            cards => cards.HeroId,
            (sum, more) => sum.Count += more.Count
        );
        // A negative value counts as 0, so the merge can't lower the reward's points.
        Loot.PrestigeTokenPoints += Math.Max(0, extra.PrestigeTokenPoints);
        foreach (var points in Loot.Points.Where(points => points.Type == (int)RoadmapType.RM_STYLE))
            points.Amount += Math.Max(0, extra.GetPoints(RoadmapType.RM_STYLE));
    }

    static void Merge<T>(IList<T> target, IEnumerable<T> entries, Func<T, int> key, Action<T, T> add)
        where T : class
    {
        foreach (var entry in entries)
        {
            // With 100 of type 1 in the target, an entry of 50 of type 1 makes 150, while one of
            // type 2 is appended as it is. A second entry of type 2 would then be added to that
            // appended object, which is why the target is searched again for each entry.
            if (target.FirstOrDefault(existing => key(existing) == key(entry)) is { } sum)
                add(sum, entry);
            else
                target.Add(entry);
        }
    }
}
