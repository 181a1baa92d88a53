/*
 * Holds the cells that give the shop's list its structure: the sign of a section, a gap between
 * sections and a container for two stacked cells. The sign listens to the list around it and moves
 * within its own cell as the list scrolls. The container either hands its two items to fixed
 * holders or has the factory create controls for them in a column. All are pooled, so each update
 * must overwrite what the previous model left behind.
 */
namespace Pexa.Meta.Presenters.Shop;

/// <summary>The sign above a section. It slides along the section, so that it stays visible.</summary>
public sealed class SectionTimerControl : PoolableBaseControl<ISectionTimerPresentationModel>
{
    /// <summary>
    /// Distance that the sign keeps from the edge of the view once its cell has scrolled past it.
    /// </summary>
    const float Inset = 32;

    public RectTransform Sign { get; set; } = null!;
    public LabelControl Header { get; set; } = null!;
    public LabelControl? SectionBody { get; set; }
    public TimerLabelControl TimeLeft { get; set; } = null!;
    public PexaTooltipTrigger About { get; set; } = null!;
    public ButtonWithPriceControl PaidRefresh { get; set; } = null!;
    public ButtonControl AdRefresh { get; set; } = null!;
    public PromptButtonsSwitcher PromptButtonsSwitcher { get; set; } = null!;

    protected override void OnModelUpdate(ISectionTimerPresentationModel model, CompositeDisposable modelBindings)
    {
        var timer = model.TimerLabelModel;
        TimeLeft.SetBindingAndSetActive(timer);
        Header.SetBinding(model.HeaderModel);
        // The body belongs to the timer: without one, null is passed even if the model has a text.
        SectionBody?.SetBindingAndSetActive(timer == null ? null : model.BodyModel);
        About.SetBinding(model.TooltipData);
        PaidRefresh.SetBindingAndSetActive(model.CurrencyRefresh);
        AdRefresh.SetBindingAndSetActive(model.AdsRefresh);
        modelBindings.Add(model.Highlighted.Subscribe(PromptButtonsSwitcher.Switch));

        // The list positions the cell only after this method has run.
        Sign.AnchoredPosition = Vector2.Zero;
        if (Object.FindAbove<ConnectedCollectionControl>() is { } strip)
            modelBindings.Add(strip.PositionSet.Merge(Streams.EndOfFrame()).Subscribe(_ => StayInSight(strip.List)));
    }

    /// <summary>
    /// Moves the sign to the right by as much of the cell as has scrolled out of view, plus the
    /// inset. With a scroll position of 500 and a cell at 300, hidden is 500 + 32 - 300 = 232. If
    /// the cell is 900 wide and the sign 300, the sign can move by up to 600, so it is placed at
    /// 232 and stops at 600 when the cell leaves the view.
    /// </summary>
    void StayInSight(RecyclingList list)
    {
        // Without a shown list cell there is no position to compute from, so the sign stays where
        // it is.
        if (Object.Get<ListCell>() is not { IsShown: true } cell)
            return;
        var hidden = list.ScrollPosition + Inset - list.PositionOf(cell.Index);
        // Math.Clamp throws if its upper limit is below the lower one, so a sign wider than its
        // cell must give 0 here.
        var freeWidth = Math.Max(0, PoolableModel.GetSize() - Sign.Size.X);
        Sign.AnchoredPosition = new Vector2(Math.Clamp(hidden, 0, freeWidth), 0);
    }
}

public sealed class SeparatorControl : PoolableBaseControl<ISeparatorModel>
{
    public LayoutElement LayoutElement { get; set; } = null!;

    protected override void OnModelUpdate(ISeparatorModel model, CompositeDisposable modelBindings) =>
        LayoutElement.MinSize = new Vector2(model.GetSize(), 0);
}

/// <summary>
/// Two cells, one above the other. Either each has a holder in a fixed position, or both are in one column.
/// </summary>
public sealed class DoubleSlotContainerControl : PoolableBaseControl<IDoubleSlotContainerModel>
{
    IPoolableControlsFactory _factory = null!;

    public CardHolder TopHolder { get; set; } = null!;
    public CardHolder BottomHolder { get; set; } = null!;
    public SceneObject Column { get; set; } = null!;

    [States(DoubleSlotContainerModel.DEFAULT, DoubleSlotContainerModel.TOP_PADDING)]
    public StateSwitcher Switcher { get; set; } = null!;

    /// <summary>
    /// Has to be called before a model without holders is bound, since only the column uses the
    /// factory.
    /// </summary>
    public void SetDependency(IPoolableControlsFactory factory) => _factory = factory;

    protected override void OnModelUpdate(IDoubleSlotContainerModel model, CompositeDisposable modelBindings)
    {
        Switcher.SwitchState(model.PaddingState);
        TopHolder.SetBindingAndSetActive(model.UseHolders ? model.TopItem : null);
        BottomHolder.SetBindingAndSetActive(model.UseHolders ? model.BottomItem : null);
        Column.Active = !model.UseHolders;
        if (model.UseHolders)
            return;
        // Create runs at once and only Release waits for the end of the binding. The top item
        // comes first to stand above the other, and a missing item leaves no gap.
        foreach (var item in new[] { model.TopItem, model.BottomItem })
            if (item != null)
                modelBindings.Add(Disposable.Create(_factory.Create(item, Column).Release));
    }
}
