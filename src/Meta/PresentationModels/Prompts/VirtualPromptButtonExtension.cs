using System.Numerics;
using System.Reactive;
using System.Reactive.Linq;
using Engine.Scenes;
using Kestro.UIBlocker;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.Prompts;

public static class VirtualPromptButtonExtension
{
    /// <summary>Now, and whenever the block in force changes, the holder is shown or hidden, or another device's prompts are shown.</summary>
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
        float deathZone = VirtualPromptButton.DEAD_ZONE
    ) => button.OnClick(validateClick).Select(axis => DirectionOf(axis, deathZone));

    /// <summary>Whenever the stick leans that way, also when it leans another way more.</summary>
    public static IObservable<Unit> OnClickDirection(
        this IVirtualPromptButton button,
        GridNavDirection gridNavDirection,
        Func<bool>? validateClick = null,
        float deathZone = VirtualPromptButton.DEAD_ZONE
    ) =>
        button
            .OnClick(validateClick)
            .Where(axis =>
                deathZone
                < gridNavDirection switch
                {
                    GridNavDirection.Up => axis.Y,
                    GridNavDirection.Right => axis.X,
                    GridNavDirection.Down => -axis.Y,
                    _ => -axis.X,
                }
            )
            .Select(_ => Unit.Default);

    internal static bool IsAvailable(this IUIBlockerDataProvider blocker, SceneObject holder) =>
        holder.IsActiveInStage && blocker.IsSceneObjectNotBlocked(holder);

    /// <summary>Sideways wins; what leans nowhere counts as up.</summary>
    internal static GridNavDirection DirectionOf(Vector2 axis, float deadZone) =>
        axis.X > deadZone ? GridNavDirection.Right
        : axis.X < -deadZone ? GridNavDirection.Left
        : axis.Y < -deadZone ? GridNavDirection.Down
        : GridNavDirection.Up;
}
