using System.Reactive;

namespace Engine.UI;

/// <summary>Something to click. While it is not interactable no clicks arrive.</summary>
public interface IButton
{
    IObservable<Unit> Clicked { get; }
    bool Interactable { get; set; }
}
