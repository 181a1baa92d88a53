/*
 * Describes the held item for the panel and keeps its remaining amount up to date. The factory
 * reads the item's visual data and creates a bar, a row of charge cells or neither, and the panel
 * keeps that choice for its lifetime. SetProgress then forwards each new amount to whichever of
 * them exists. The bar counts either time or charges, and the factory and SetProgress both decide
 * this by ProgressFromTimer.
 */
using Engine.UI;
using Pexa.Client.UI.BattleUI;
using Pexa.Generated;

namespace Pexa.Meta.PresentationModels;

/// <summary>The item that the hero holds. How much is left of it is shown as cells, as a bar, or not at all.</summary>
public sealed class EquippedItemPanelPresentationModel(
    ItemType itemType,
    string itemIcon,
    string itemAlias,
    IProgressBarPresentationModel? progressBar,
    IChargeBarPresentationModel? chargeBar
)
{
    readonly ReactiveProperty<bool> _showMobileControls = new();

    public ItemType ItemType => itemType;
    public string ItemIcon => itemIcon;
    public string ItemAlias => itemAlias;
    public IProgressBarPresentationModel? ProgressBarPresentationModel => progressBar;
    public IChargeBarPresentationModel? ChargeBarPresentationModel => chargeBar;
    public IReadOnlyReactiveProperty<bool> ShowMobileControls => _showMobileControls;

    public void SetProgress(in ItemModel item, ChargeSpendType type)
    {
        // Must pick the same unit as BarOf, which set the maximum: an item with 4 of 10 seconds
        // left reports 4 against 10, whatever its charges are. If the panel has neither display,
        // both calls are skipped.
        progressBar?.SetProgress(item.ProgressFromTimer ? item.Time : item.Charges);
        chargeBar?.SetProgress(item.Charges, type);
    }

    public void SetMobileControlsState(bool state) => _showMobileControls.Value = state;
}

public sealed class EquippedItemProgressBarPresentationModel(ItemType itemType, float currentValue, float maxValue)
    : ProgressBarPresentationModel(currentValue, maxValue, 0, "Default")
{
    public ItemType ItemType => itemType;
}

public interface IEquippedItemPanelPresentationModelFactory
{
    /// <param name="root">The element that contains charges while their animation shows them being spent.</param>
    EquippedItemPanelPresentationModel Create(in ItemModel item, RectTransform? root);
}

public sealed class EquippedItemPanelPresentationModelFactory : IEquippedItemPanelPresentationModelFactory
{
    /// <summary>
    /// These values are compared with ProgressBarVisualType. Since they differ, an item gets at
    /// most one of the two displays, and any other value gives a panel without one.
    /// </summary>
    const int Cells = 0;
    const int Bar = 1;

    public EquippedItemPanelPresentationModel Create(in ItemModel item, RectTransform? root)
    {
        var visual = item.VisualData;
        return new EquippedItemPanelPresentationModel(
            item.ItemType,
            visual.ItemIconPath.Text,
            visual.ItemNameAlias.Text,
            visual.ProgressBarVisualType == Bar ? BarOf(item) : null,
            visual.ProgressBarVisualType == Cells
                ? new ChargeBarPresentationModel(item.ItemType, item.MaxCharges, root)
                : null
        );
    }

    /// <summary>
    /// The maximum is fixed here, as later updates through SetProgress pass only the current
    /// amount.
    /// </summary>
    static EquippedItemProgressBarPresentationModel BarOf(in ItemModel item) =>
        item.ProgressFromTimer
            ? new(item.ItemType, item.Time, item.MaxTime)
            : new(item.ItemType, item.Charges, item.MaxCharges);
}
