namespace Pexa.Meta.Presenters.Common;

/// <summary>While a tooltip is open it watches for a press outside of it. It covers nothing, so the press does its own
/// work too.</summary>
public sealed class TooltipCloser : UIElementBase, ITooltipCloser<TooltipData>
{
    ITooltipCloseQuery[] _queries = [];
    long? _watchesAfterFrame;

    public TooltipWidget Widget { get; set; } = null!;
    public TooltipTriggerCommon<TooltipData>? CurrentTrigger { get; set; }
    public event Action? OnClick;

    public void SetDependency(ITooltipCloseQuery[] tooltipCloseQueries) => _queries = tooltipCloseQueries;

    // Not in this frame: the press that opened it is still there.
    public void SetActive(bool value) => _watchesAfterFrame = value ? GameHost.Current!.FrameCount : null;

    protected override void OnFrame(in FrameTime time)
    {
        if (
            !(GameHost.Current!.FrameCount > _watchesAfterFrame)
            || Array.Find(_queries, query => query.ShouldClose()) is not { } asking
        )
            return;
        if (Widget.CurrentTooltipPresenter!.AllowedToClose(new Vector2(asking.ClickPosition.X, asking.ClickPosition.Y)))
            OnClick?.Invoke();
    }
}
