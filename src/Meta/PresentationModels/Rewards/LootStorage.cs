/*
 * Keeps rewards that wait for a window in a linked list whose head is the current one.
 * RewardNavigator shows that head and calls RemoveFirst once the window appears, which makes the
 * next entry current.
 */
using Engine.Hosting;
using Pexa.Meta.Models;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.State;

namespace Pexa.Meta.PresentationModels;

public sealed class LootStorage(IRewardInfoFactory rewardInfoFactory) : ILootStorage, ICurrentRewardInfoProvider
{
    readonly LinkedList<IRewardInfo> _rewardInfos = [];

    public int Count => _rewardInfos.Count;

    public IRewardInfo? GetCurrentRewardInfo() => _rewardInfos.First?.Value;

    public void Add(pexaDTO.Loot loot, Player player, AssetsChangeReason reason)
    {
        Log.Info("[Rewards] Add to loot storage");
        _rewardInfos.AddLast(rewardInfoFactory.Create(loot, reason));
    }

    public void AddFirst(pexaDTO.Loot loot, Player player, AssetsChangeReason reason)
    {
        Log.Info("[Rewards] AddFirst to loot storage");
        _rewardInfos.AddFirst(rewardInfoFactory.Create(loot, reason));
    }

    public void RemoveFirst()
    {
        // LinkedList.RemoveFirst throws on an empty list, so the count is checked first.
        if (_rewardInfos.Count > 0)
            _rewardInfos.RemoveFirst();
    }
}
