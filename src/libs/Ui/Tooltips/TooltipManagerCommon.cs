/*
 * Opens and closes the tooltip of a trigger and keeps presenter, closer and trigger in step. Init
 * must come first, as it supplies the canvas, the factory and the closer. CreateAndShowTooltip
 * builds the presenter and notes where its parent stands, and OnFrame compares later positions
 * with that. Timeout, movement, a disabled trigger and, by default, clicks go through CloseCurrent
 * to CloseTooltip, which undoes the setup.
 */
using Engine.Tweens;

namespace Kestro.UI.Base;

/// <summary>Shows one tooltip at a time. It is closed by a click, after a while, or when the object that it points at
/// moves or disappears.</summary>
public abstract class TooltipManagerCommon<T> : SceneBehaviour
    where T : TooltipDataCommon
{
    Canvas _canvas = null!;
    ITooltipPresenterFactory<T> _tooltipPresenterFactory = null!;
    Sequence? _autoCloseSequence;
    RectTransform? _watched;
    Vector2 _watchedPosition;

    /// <summary>
    /// These exist once per T, so managers with the same T share their subscribers.
    /// </summary>
    public static event Action? onTooltipShow,
        onTooltipHide;

    public float AutoCloseTime { get; set; } = 10;

    /// <summary>Distance, in units of tooltips, by which the object must move to close the tooltip.</summary>
    public float DistanceCloseThreshold { get; set; } = 0.5f;
    protected ITooltipCloser<T>? TooltipCloser { get; private set; }
    protected TooltipPresenterCommon<T>? CurrentTooltip { get; private set; }

    public void Init(
        Canvas canvas,
        ITooltipPresenterFactory<T> tooltipPresenterFactory,
        ITooltipCloser<T> tooltipCloser
    )
    {
        _canvas = canvas;
        _tooltipPresenterFactory = tooltipPresenterFactory;
        TooltipCloser = tooltipCloser;
        tooltipCloser.OnClick += OnBlockClick;
    }

    /// <summary>Shows a tooltip. If one is already open, it is only closed.</summary>
    public virtual void Show(T data, TooltipTriggerCommon<T> trigger)
    {
        if (CurrentTooltip != null)
            CloseCurrent();
        else
            CreateAndShowTooltip(data, trigger);
    }

    /// <summary>
    /// Call it only while no tooltip is open, as Show does: the current presenter and timeout are
    /// overwritten here without being closed.
    /// </summary>
    public void CreateAndShowTooltip(T data, TooltipTriggerCommon<T> trigger)
    {
        CurrentTooltip = _tooltipPresenterFactory.Create(data);
        // Parent and canvas are set before Init, because Init places the tooltip and needs the
        // scale of the one and the coordinates of the other.
        CurrentTooltip.Object.SetParent(Object);
        CurrentTooltip.SetCanvas(_canvas);
        CurrentTooltip.Init(data);
        _watched = data.parent?.Get<RectTransform>();
        _watchedPosition = _watched?.Matrix.Translation ?? default;
        TooltipCloser!.SetActive(true);
        EnableIgnoreBlocker();
        TooltipCloser.CurrentTrigger = trigger;
        if (data.AutoClose)
            _autoCloseSequence = new Sequence().Append(AutoCloseTime).Append(CloseCurrent).Unscaled();
        onTooltipShow.InvokeSafe();
    }

    public virtual void CloseTooltip(TooltipPresenterCommon<T> presenter)
    {
        // Cleared before other objects are called, so that a CloseCurrent call made by them does
        // nothing.
        CurrentTooltip = null;
        _watched = null;
        _autoCloseSequence?.Kill();
        presenter.Close(onTooltipHide);
        // CurrentTrigger stays set, because TooltipCloserCommon still reads it after OnClick to
        // decide whether the click goes on to the element below.
        TooltipCloser!.CurrentTrigger?.SetObjectsActive(true);
        TooltipCloser.SetActive(false);
        DisableIgnoreBlocker();
    }

    public void CloseCurrent()
    {
        if (CurrentTooltip != null)
            CloseTooltip(CurrentTooltip);
    }

    public void OnTooltipTriggerDisabled(TooltipTriggerCommon<T> trigger)
    {
        if (trigger == TooltipCloser?.CurrentTrigger)
            CloseCurrent();
    }

    public virtual void OnBlockClick() => CloseCurrent();

    protected abstract void EnableIgnoreBlocker();
    protected abstract void DisableIgnoreBlocker();

    protected override void OnFrame(in FrameTime time)
    {
        if (_watched == null)
            return;
        // Measured from the position at opening, so slow drift adds up too. With the default
        // threshold, a distance of 0.5 * 36 = 18 closes the tooltip.
        var moved = Vector2.Distance(_watched.Matrix.Translation, _watchedPosition);
        if (moved >= DistanceCloseThreshold * TooltipDataCommon.Unit)
            CloseCurrent();
    }

    protected override void OnDestroyed()
    {
        _autoCloseSequence?.Kill();
        TooltipCloser?.OnClick -= OnBlockClick;
    }
}
