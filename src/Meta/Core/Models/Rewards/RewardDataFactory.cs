using Pexa.Meta.State;

namespace Pexa.Meta.Models.Loot;

/// <summary>Splits loot into the single rewards that each get a card, in the order in which they are shown. Upgrades of
/// heroes and story points get no card. The loot is read again each time the result is enumerated.</summary>
public interface IRewardDataFactory
{
    IEnumerable<RewardData> Create(pexaDTO.Loot loot, bool isHidden = false);
    IEnumerable<RewardData> Create(RewardResult reward);
}

public sealed class RewardDataFactory : IRewardDataFactory
{
    public IEnumerable<RewardData> Create(RewardResult reward) => Create(reward.Loot, reward.Chests, reward.IsHidden);

    public IEnumerable<RewardData> Create(pexaDTO.Loot? loot, IEnumerable<int> chests, bool isHidden)
    {
        if (chests.Any())
            Log.Error("Chests are not implemented yet");
        foreach (var reward in loot == null ? [] : Create(loot, isHidden))
            yield return reward;
    }

    public IEnumerable<RewardData> Create(pexaDTO.Loot loot, bool isHidden = false)
    {
        foreach (var currency in loot.Currencies.Where(currency => currency.Amount > 0))
            yield return new(currency);
        foreach (var card in loot.Cards)
            yield return new(card, isHidden);
        foreach (var shard in loot.Shards)
            yield return new(shard, isHidden);
        if (loot.PrestigeTokenPoints != 0)
            yield return new(loot.PrestigeTokenPoints, RewardDataType.TokenPoints);
        if (loot.GetPoints(RoadmapType.RM_FANDRA_PASS) is not 0 and var passPoints)
            yield return new(passPoints, RewardDataType.FandraPassPoints);
        if (loot.GetPoints(RoadmapType.RM_STYLE) is not 0 and var stylePoints)
            yield return new(stylePoints, RewardDataType.StylePoints);
        foreach (var items in loot.Customizations)
        foreach (var id in items.Ids)
            yield return new(items.Type, id);
        if (loot.AdObject != pexaDTO.AdPlace.Unknown)
            yield return new(loot.AdObject);
    }
}
