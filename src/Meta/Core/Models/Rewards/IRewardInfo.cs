using Kestro.QuibGF.State.Container;
using Pexa.Meta.State;

namespace Pexa.Meta.Models.Loot;

/// <summary>Loot that is waiting to be shown.</summary>
public interface IRewardInfo
{
    pexaDTO.Loot Loot { get; }
    IEnumerable<RewardData> AllRewards { get; }
    IEnumerable<int> AllCurrencyTypes { get; }
    pexaDTO.AdPlace Advertisement { get; }
    AssetsChangeReason Reason { get; }
    int PrestigeTokenPoints { get; }
    int StylePoints { get; }

    /// <summary>Adds the loot that the player has earned by watching an ad for this reward.</summary>
    void MergeWithAdvertisement(pexaDTO.Loot loot, IReadOnlyStateContainer<Player> state);
}

public interface ICurrentRewardInfoProvider
{
    /// <summary>Number of rewards that are waiting to be shown.</summary>
    int Count { get; }

    IRewardInfo? GetCurrentRewardInfo();
}
