namespace Pexa.Meta.Presenters.Common;

/// <summary>Bound to a function that makes the tooltip's data when it is wanted.</summary>
public sealed class PexaTooltipTrigger : TooltipTriggerCommon<TooltipData>, IBindable<Func<TooltipData>>, IPointerDown
{
    /// <summary>Room for the arrow.</summary>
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

    /// <summary>Without it only a prompt's key or code opens the tooltip.</summary>
    public bool AllowSelfClick { get; set; } = true;

    public void SetDependency(TooltipTriggerListener triggerListener) => SetTooltipManager(triggerListener);

    public void SetBinding(Func<TooltipData>? modelFactory) => _modelFactory = modelFactory;

    public void OnPointerDown(PointerData pointer) => _wasOpenWhenPressed = !IsClickable;

    /// <summary>Shows an open tooltip anew, with fresh data.</summary>
    public void Refresh()
    {
        if (!IsClickable)
            ShowTooltip();
    }

    protected override bool CanShownTooltip() => _modelFactory != null;

    protected override void OnClick()
    {
        // That press has closed the tooltip, and must not open it again.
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
