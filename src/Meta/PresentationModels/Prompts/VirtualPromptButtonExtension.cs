using System.Numerics;
using System.Reactive;
using System.Reactive.Linq;
using Engine.Scenes;
using Kestro.UIBlocker;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.Prompts;

public static class VirtualPromptButtonExtension
{
    /// <summary>
    /// Fires at once, and whenever a button's availability may have changed: when input is blocked or released, when
    /// the holder is shown or hidden, and when another device's key icons are shown.
    /// </summary>
    public static IObservable<Unit> ObserveStateUpdate(
        this IUIBlockerDataProvider blocker,
        SceneObject holder,
        IPromptButtonsProvider prompts
    ) =>
        Observable.Merge(
            blocker.CurrentItem.Select(_ => Unit.Default),
            holder.GetOrAdd<Lifetime>().Running.Select(_ => Unit.Default),
            prompts.CurrentUIVisualType.Select(_ => Unit.Default)
        );

    public static IObservable<GridNavDirection> OnClickDirection(
        this IVirtualPromptButton button,
        Func<bool>? validateClick = null,
        float deadZone = VirtualPromptButton.DEAD_ZONE
    ) => button.OnClick(validateClick).Select(axis => DirectionOf(axis, deadZone));

    /// <summary>
    /// Fires whenever the stick leans in the direction by more than the dead zone, even if it leans further in another
    /// one.
    /// </summary>
    public static IObservable<Unit> OnClickDirection(
        this IVirtualPromptButton button,
        GridNavDirection gridNavDirection,
        Func<bool>? validateClick = null,
        float deadZone = VirtualPromptButton.DEAD_ZONE
    ) =>
        button
            .OnClick(validateClick)
            .Where(axis => LeanTowards(gridNavDirection, axis) > deadZone)
            .Select(_ => Unit.Default);

    static float LeanTowards(GridNavDirection direction, Vector2 axis) =>
        direction switch
        {
            GridNavDirection.Up => axis.Y,
            GridNavDirection.Right => axis.X,
            GridNavDirection.Down => -axis.Y,
            _ => -axis.X,
        };

    internal static bool IsAvailable(this IUIBlockerDataProvider blocker, SceneObject holder) =>
        holder.IsActiveInStage && blocker.IsSceneObjectNotBlocked(holder);

    /// <summary>
    /// The direction in which the stick leans. Left and right take precedence over up and down. A stick within the dead
    /// zone counts as up.
    /// </summary>
    internal static GridNavDirection DirectionOf(Vector2 axis, float deadZone) =>
        axis.X > deadZone ? GridNavDirection.Right
        : axis.X < -deadZone ? GridNavDirection.Left
        : axis.Y < -deadZone ? GridNavDirection.Down
        : GridNavDirection.Up;
}
