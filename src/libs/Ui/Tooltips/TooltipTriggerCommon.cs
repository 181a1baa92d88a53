using System.Reactive;
using Engine.Reactive;

namespace Kestro.UI.Base;

/// <summary>Shows a tooltip when its object is clicked.</summary>
public abstract class TooltipTriggerCommon<T> : SceneBehaviour, IPointerClick
    where T : TooltipDataCommon
{
    readonly ReactiveEvent<Unit> _activated = new();
    ITooltipTriggerListener<T>? _tooltipManager;
    Color? _color;

    /// <summary>Whether a click while the tooltip is open opens it again, instead of only closing it.</summary>
    public bool disableComparison;

    /// <summary>Object that the tooltip points at instead of this one.</summary>
    public SceneObject? OverrideParent { get; set; }

    /// <summary>Objects that ignore pointers while the tooltip is open.</summary>
    public SceneObject[] DisableOnShow { get; set; } = [];
    public bool IsClickable { get; set; } = true;
    public IObservable<Unit> OnAcivated => _activated;

    public void SetTooltipManager(ITooltipTriggerListener<T>? listener) => _tooltipManager = listener;

    public void SetDisableOnShowObjects(SceneObject[] objects) => DisableOnShow = objects;

    public void SetOverrideParent(SceneObject? parent) => OverrideParent = parent;

    public void SetColor(Color? color) => _color = color;

    public virtual void OnPointerClick(PointerData pointer) => OnClick();

    public void ShowTooltip()
    {
        if (!Enabled || !CanShownTooltip())
            return;
        var data = CreateTooltipData();
        data.color = _color;
        data.parent = OverrideParent ?? Object;
        if (_tooltipManager == null)
            return;
        SetObjectsActive(false);
        _tooltipManager.TriggerActivated(data, this);
        _activated.Raise(Unit.Default);
    }

    public virtual void SetObjectsActive(bool isActive)
    {
        foreach (var obj in DisableOnShow)
            if (obj.Get<Graphic>() is { } graphic)
                graphic.CatchesPointer = isActive;
    }

    protected virtual void OnClick()
    {
        if (IsClickable)
            ShowTooltip();
    }

    protected abstract T CreateTooltipData();

    protected virtual bool CanShownTooltip() => true;

    protected override void OnDisabled()
    {
        SetObjectsActive(true);
        _tooltipManager?.TriggerDisabled(this);
    }
}
