/*
 * Supplies cells for scrolling lists that are not single offers: a section header, an empty gap
 * and a column for two small offers. Each names its component type for the pool, and the header
 * and the gap report the size given to their constructor.
 */
namespace Pexa.Meta.PresentationModels;

public interface ISectionTimerPresentationModel : IDynamicSizePoolablePresentationModel
{
    IReadOnlyReactiveProperty<bool> Highlighted { get; }
    ITimerLabelModel? TimerLabelModel { get; }
    ILabelModel HeaderModel { get; }
    Func<DescriptionTooltipData> TooltipData { get; }
    /// <summary>
    /// Either button may be null. The constructor does not check the pair, but GetRefreshButtons,
    /// which creates such buttons, gives at most one of them.
    /// </summary>
    ButtonWithPriceModel? CurrencyRefresh { get; }
    IButtonModel? AdsRefresh { get; }
    ILabelModel? BodyModel { get; }
}

/// <summary>
/// The header above a section: its name, the time until it gets new offers, and buttons that get them at once.
/// </summary>
public sealed class SectionTimerPresentationModel(
    ILabelModel tooltipHeader,
    ILabelModel tooltipBody,
    DateTime? endTime,
    ButtonWithPriceModel? currencyRefresh,
    IButtonModel? adsRefresh,
    float size,
    ILabelModel header,
    ILabelModel? body = null
) : ISectionTimerPresentationModel, IDisposable
{
    readonly ReactiveProperty<bool> _highlighted = new();

    public PoolableComponentType Type => PoolableComponentType.ShopTimer;
    public IReadOnlyReactiveProperty<bool> Highlighted => _highlighted;
    /// <summary>
    /// Each read creates a new label, so two reads do not share one. Without an end time there is
    /// no timer.
    /// </summary>
    public ITimerLabelModel? TimerLabelModel => endTime is { } end ? new TimerLabelModel(end) : null;
    public ILabelModel HeaderModel => header;
    /// <summary>
    /// The tooltip data is built when the function is called, not when the header is created.
    /// </summary>
    public Func<DescriptionTooltipData> TooltipData =>
        () => new(tooltipHeader, tooltipBody, DescriptionTooltipSizeType.Small);
    public ButtonWithPriceModel? CurrencyRefresh => currencyRefresh;
    public IButtonModel? AdsRefresh => adsRefresh;
    public ILabelModel? BodyModel => body;

    public void SectionHighlighted(bool highlighted) => _highlighted.Value = highlighted;

    public float GetSize() => size;

    /// <summary>
    /// Only the highlight property is released here. The buttons passed in are not, so their
    /// subscriptions must end elsewhere.
    /// </summary>
    public void Dispose() => _highlighted.Dispose();
}

public interface ISeparatorModel : IDynamicSizePoolablePresentationModel;

/// <summary>A gap in a scrolling list.</summary>
public sealed class SeparatorModel(float size) : ISeparatorModel
{
    public PoolableComponentType Type => PoolableComponentType.ScrollSeparator;

    /// <summary>
    /// The shop layout passes either the fixed gap between two sections or the width that a narrow
    /// daily section lacks.
    /// </summary>
    public float GetSize() => size;
}

/// <summary>A column of two small offers, one above the other.</summary>
public sealed class DoubleOfferSlotModel(bool topPadding, bool useHolders)
    : DoubleSlotContainerModel(topPadding, useHolders)
{
    public override PoolableComponentType Type => PoolableComponentType.ShopOfferResourceSlot;
}
