/*
 * Joins the trigger listener to the tooltip manager of the base class: an activated trigger leads
 * to Show, a disabled one to OnTooltipTriggerDisabled. SetDependency has to run before OnStart,
 * which attaches these handlers, and OnDestroyed detaches them.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>Shows a scene's tooltips. A new one replaces the one that is open.</summary>
public sealed class TooltipWidget : TooltipManagerCommon<TooltipData>
{
    TooltipTriggerListener _triggerListener = null!;
    ITooltipPresenterFactory<TooltipData> _tooltipPresenterFactory = null!;

    public TooltipCloser Closer { get; set; } = null!;
    /// <summary>
    /// Null while no tooltip is open, and also if the open one does not derive from
    /// BaseTooltipPresenter.
    /// </summary>
    public BaseTooltipPresenter? CurrentTooltipPresenter => CurrentTooltip as BaseTooltipPresenter;

    public void SetDependency(
        TooltipTriggerListener triggerListener,
        ITooltipPresenterFactory<TooltipData> tooltipPresenterFactory
    )
    {
        _triggerListener = triggerListener;
        _tooltipPresenterFactory = tooltipPresenterFactory;
    }

    public override void Show(TooltipData data, TooltipTriggerCommon<TooltipData> trigger)
    {
        CloseCurrent();
        CreateAndShowTooltip(data, trigger);
    }

    public override void CloseTooltip(TooltipPresenterCommon<TooltipData> presenter)
    {
        base.CloseTooltip(presenter);
        // The trigger is released with its tooltip, so that the listener does not keep one whose
        // tooltip is closed.
        _triggerListener.DisableCurrentTrigger();
    }

    public override void OnBlockClick() => _triggerListener.DisableCurrentTrigger();

    protected override void EnableIgnoreBlocker() { }

    protected override void DisableIgnoreBlocker() { }

    protected override void OnStart()
    {
        _triggerListener.Activated += Show;
        _triggerListener.Disabled += OnTooltipTriggerDisabled;
        // The widget must be somewhere below a canvas, which the base class receives here.
        Init(Object.FindAbove<Canvas>()!, _tooltipPresenterFactory, Closer);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The listener is still null if the widget is destroyed before SetDependency was called.
        _triggerListener?.Activated -= Show;
        _triggerListener?.Disabled -= OnTooltipTriggerDisabled;
    }
}
