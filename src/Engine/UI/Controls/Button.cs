using System.Reactive;
using Engine.Reactive;

namespace Engine.UI;

/// <summary>A button, clicked by pointer, key or pad.</summary>
public class Button : Selectable, IButton, IPointerClick, ISubmit
{
    readonly ReactiveEvent<Unit> clicked = new(),
        pressed = new();

    public IObservable<Unit> Clicked => clicked;

    /// <summary>Raised when a pointer goes down on the button, even while that is not interactable.</summary>
    public IObservable<Unit> PointerWentDown => pressed;

    /// <summary>Raises the click from code.</summary>
    public void Click() => clicked.Raise(Unit.Default);

    public void OnPointerClick(PointerData pointer)
    {
        if (pointer.Button == Input.MouseButton.Left)
            OnSubmit();
    }

    public void OnSubmit()
    {
        if (IsInteractable)
            Click();
    }

    public override void OnPointerDown(PointerData pointer)
    {
        base.OnPointerDown(pointer);
        pressed.Raise(Unit.Default);
    }
}
