using System.Reactive;
using System.Reactive.Linq;
using Engine.UI;

namespace Pexa.Utils.Reactive;

public static class ButtonClickOneShotExtension
{
    /// <summary>Reports only the first click. The button is disabled before observers are called, so a quick second
    /// click does nothing; the caller must enable it again. The stream doesn't complete.</summary>
    public static IObservable<Unit> OneShotClicked(this IButton button) =>
        button.Clicked.Take(1).Do(_ => button.Interactable = false).Concat(Observable.Never<Unit>());
}
