using System.Reactive;
using System.Reactive.Linq;
using Engine.UI;

namespace Pexa.Utils.Reactive;

public static class ButtonClickOneShotExtension
{
    /// <summary>The first click alone. By the time it arrives the button is locked, so a quick second tap does nothing;
    /// who wants it back unlocks it. Does not complete.</summary>
    public static IObservable<Unit> OneShotClicked(this IButton button) =>
        button.Clicked.Take(1).Do(_ => button.Interactable = false).Concat(Observable.Never<Unit>());
}
