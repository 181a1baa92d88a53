namespace Kestro.UI.Base;

public interface ITooltipCloser<T>
    where T : TooltipDataCommon
{
    /// <summary>Trigger of the open tooltip.</summary>
    TooltipTriggerCommon<T>? CurrentTrigger { get; set; }

    /// <summary>Raised when the tooltip must be closed.</summary>
    event Action? OnClick;
    void SetActive(bool value);
}

/// <summary>Covers the screen while a tooltip is open. A click closes the tooltip and is passed on to the element
/// below.</summary>
public abstract class TooltipCloserCommon<T> : SceneBehaviour, ITooltipCloser<T>, IPointerClick
    where T : TooltipDataCommon
{
    readonly List<PointerHit> _raycastResult = [];

    public TooltipTriggerCommon<T>? CurrentTrigger { get; set; }
    public event Action? OnClick;

    public void SetActive(bool value)
    {
        Object.Active = value;
        if (value)
            Object.SiblingIndex = int.MaxValue;
    }

    public void OnPointerClick(PointerData pointer)
    {
        var pointers = UserInterface.Of(Stage.Picture).Pointers;
        _raycastResult.Clear();
        pointers.HitsAt(pointer.Position, _raycastResult);
        OnClick.InvokeSafe();
        if (_raycastResult is not [_, { Object: { IsDestroyed: false } below }, ..])
            return;
        if (CurrentTrigger is { disableComparison: false } open && open.Object == below)
            return;
        CurrentTrigger?.SetObjectsActive(true);
        CurrentTrigger = null;
        pointers.Click(below);
    }
}
