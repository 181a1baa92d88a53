using Kestro.QuibGF.State.Container;
using Pexa.Meta.State;

namespace Pexa.Meta.Models.Loot;

/// <summary>A loot that waits to be shown.</summary>
public interface IRewardInfo
{
    pexaDTO.Loot Loot { get; }
    IEnumerable<RewardData> AllRewards { get; }
    IEnumerable<int> AllCurrencyTypes { get; }
    pexaDTO.AdPlace Advertisement { get; }
    AssetsChangeReason Reason { get; }
    int PrestigeTokenPoints { get; }
    int StylePoints { get; }

    /// <summary>Adds what an ad paid on top of it.</summary>
    void MergeWithAdvertisement(pexaDTO.Loot loot, IReadOnlyStateContainer<Player> state);
}

public interface ICurrentRewardInfoProvider
{
    /// <summary>How many wait.</summary>
    int Count { get; }

    IRewardInfo? GetCurrentRewardInfo();
}
