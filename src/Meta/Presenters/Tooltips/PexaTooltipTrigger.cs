namespace Pexa.Meta.Presenters.Common;

/// <summary>Opens a tooltip. It is bound to a function that creates the tooltip's data each time.</summary>
public sealed class PexaTooltipTrigger : TooltipTriggerCommon<TooltipData>, IBindable<Func<TooltipData>>, IPointerDown
{
    /// <summary>Distance between the object and the tooltip, which leaves room for the arrow.</summary>
    const float Gap = 12;

    Func<TooltipData>? _modelFactory;
    bool _wasOpenWhenPressed;

    public TooltipPositionOffset AlignmentOffset { get; set; } =
        new()
        {
            LeftOffset = new(-Gap, 0, 0),
            RightOffset = new(Gap, 0, 0),
            TopOffset = new(0, Gap, 0),
            BottomOffset = new(0, -Gap, 0),
        };
    public TooltipAlignment TooltipAlignment { get; set; } = TooltipAlignment.Vertical;

    /// <summary>
    /// Whether a click on this object opens the tooltip. If not, only the key of a prompt or code can open it.
    /// </summary>
    public bool AllowSelfClick { get; set; } = true;

    public void SetDependency(TooltipTriggerListener triggerListener) => SetTooltipManager(triggerListener);

    public void SetBinding(Func<TooltipData>? modelFactory) => _modelFactory = modelFactory;

    public void OnPointerDown(PointerData pointer) => _wasOpenWhenPressed = !IsClickable;

    /// <summary>Shows the tooltip again with fresh data, if it is open.</summary>
    public void Refresh()
    {
        if (!IsClickable)
            ShowTooltip();
    }

    protected override bool CanShownTooltip() => _modelFactory != null;

    protected override void OnClick()
    {
        // If the tooltip was open, the press has closed it, and the click must not open it again.
        if (AllowSelfClick && !_wasOpenWhenPressed)
            base.OnClick();
    }

    protected override TooltipData CreateTooltipData()
    {
        var data = _modelFactory!();
        data.AlignmentOffset = AlignmentOffset;
        data.tooltipAlignment = TooltipAlignment;
        return data;
    }
}
