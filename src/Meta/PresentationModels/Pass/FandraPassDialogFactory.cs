using Pexa.Meta.Models.Loot;
using Pexa.Meta.Platform.Payments;

namespace Pexa.Meta.PresentationModels;

public sealed class FandraPassDialogFactory(
    IReadOnlyStateContainer<Player> state,
    IMediator mediator,
    IRewardDataFactory rewardData,
    IRewardCardModelFactory cards,
    IRewardModelFactory rewards,
    IItemSizeProvider itemSizes,
    IMetaNavigator navigator,
    LabelColorConfig labelColors,
    PoolableContainerConfig containers,
    Lazy<IInAppStore> store
) : IFandraPassDialogFactory
{
    public FullScreenPopupData CreatePurchase() =>
        new FandraPassDialogData(rewardData, cards, mediator, state, itemSizes, containers, store.Value);

    public FullScreenPopupData CreateBuyLevels(int? level = null) =>
        new FandraPassBuyLevelsDialogData(
            state,
            mediator,
            rewardData,
            rewards,
            itemSizes,
            navigator,
            labelColors,
            containers,
            level
        );
}
