namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Watches for a press outside of an open tooltip, which closes it. It covers nothing, so the press also reaches what
/// is under the pointer.
/// </summary>
public sealed class TooltipCloser : UIElementBase, ITooltipCloser<TooltipData>
{
    ITooltipCloseQuery[] _queries = [];
    long? _watchesAfterFrame;

    public TooltipWidget Widget { get; set; } = null!;
    public TooltipTriggerCommon<TooltipData>? CurrentTrigger { get; set; }
    public event Action? OnClick;

    public void SetDependency(ITooltipCloseQuery[] tooltipCloseQueries) => _queries = tooltipCloseQueries;

    // Watching starts one frame later, since the press that opened the tooltip can still be seen in this one.
    public void SetActive(bool value) => _watchesAfterFrame = value ? GameHost.Current!.FrameCount : null;

    protected override void OnFrame(in FrameTime time)
    {
        if (_watchesAfterFrame is not { } openedInFrame || GameHost.Current!.FrameCount <= openedInFrame)
            return;
        if (Array.Find(_queries, query => query.ShouldClose()) is not { } asking)
            return;
        if (Widget.CurrentTooltipPresenter!.AllowedToClose(new Vector2(asking.ClickPosition.X, asking.ClickPosition.Y)))
            OnClick?.Invoke();
    }
}
