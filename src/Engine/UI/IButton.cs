using System.Reactive;

namespace Engine.UI;

/// <summary>Anything that can be clicked. While it is not interactable, no clicks arrive.</summary>
public interface IButton
{
    IObservable<Unit> Clicked { get; }
    bool Interactable { get; set; }
}
