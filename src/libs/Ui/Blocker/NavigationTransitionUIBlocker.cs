/*
 * Keeps keys and gamepads away from controls that the current UI block forbids. The manager
 * listens to the block provider; on each change it first undoes the previous block and then
 * applies the new one, either to a list of controls or to all but a list. Between these two steps
 * the blocker remembers the replaced navigation settings and the object that lost the focus.
 */
using System.Reactive.Disposables;
using Engine.Injection;

namespace Kestro.UIBlocker;

using Engine;
using Navigation = Engine.UI.Navigation;

public interface INavigationTransitionUIBlocker
{
    /// <summary>Blocks all active controls except the given ones.</summary>
    void AllowNavigation(IEnumerable<Selectable> selectables);
    void BlockNavigation(IEnumerable<Selectable> selectables);
    void RestoreNavigation();
}

/// <summary>Prevents controls from getting the focus of keys and gamepads, and restores it afterwards.</summary>
public sealed class NavigationTransitionUIBlocker(UserInterface ui) : INavigationTransitionUIBlocker
{
    readonly List<(Selectable control, Navigation saved)> _selectableNavigationTemp = [];
    SceneObject? _focused;

    /// <summary>
    /// The remaining controls are copied first, so the loop doesn't enumerate the focus system's
    /// controls while it changes navigation and selection.
    /// </summary>
    public void AllowNavigation(IEnumerable<Selectable> selectables) =>
        BlockNavigation([.. ui.Focus.Controls.Except(selectables)]);

    public void BlockNavigation(IEnumerable<Selectable> selectables)
    {
        foreach (var control in selectables)
        {
            // Restore before blocking the same control again: a second entry would save mode None
            // and, being replayed last, leave it in place.
            _selectableNavigationTemp.Add((control, control.Navigation));
            control.Navigation = new Navigation(NavigationMode.None);
            // A focused control could still be pressed.
            if (ui.Focus.Selected != control.Object)
                continue;
            _focused = control.Object;
            ui.Focus.Select(null);
        }
    }

    public void RestoreNavigation()
    {
        foreach (var (control, saved) in _selectableNavigationTemp)
            control.Navigation = saved;
        _selectableNavigationTemp.Clear();
        // Focus that has moved elsewhere in the meantime is kept, and an inactive object doesn't
        // get it back.
        if (ui.Focus.Selected == null && _focused is { IsActiveInStage: true })
            ui.Focus.Select(_focused);
        _focused = null;
    }
}

/// <summary>Blocks navigation according to the current UI block.</summary>
public sealed class NavigationTransitionUIBlockerManager(
    IUIBlockerDataProvider uiBlockerDataProvider,
    INavigationTransitionUIBlocker transitionUIBlocker
) : IInitializable, IDisposable
{
    /// <summary>
    /// Accepts one subscription; a second Initialize would throw.
    /// </summary>
    readonly SingleAssignmentDisposable _singleAssignmentDisposable = new();

    public void Initialize() =>
        _singleAssignmentDisposable.Disposable = uiBlockerDataProvider.CurrentItem.Subscribe(OnBlockUpdate);

    public void Dispose() => _singleAssignmentDisposable.Dispose();

    void OnBlockUpdate(UIBlockData? blockData)
    {
        transitionUIBlocker.RestoreNavigation();
        if (blockData == null)
            return;
        // BlockAll without exceptions passes an empty list to AllowNavigation, which then blocks
        // all controls.
        if (blockData.BlockAll || blockData.Unblocked.Count > 0)
            transitionUIBlocker.AllowNavigation(ControlsOf(blockData.Unblocked));
        else
            transitionUIBlocker.BlockNavigation(ControlsOf(blockData.Blocked));
    }

    /// <summary>
    /// Destroyed objects are dropped before Get is called on them; objects without a Selectable
    /// drop out in OfType.
    /// </summary>
    static IEnumerable<Selectable> ControlsOf(IEnumerable<SceneObject> objects) =>
        objects.Where(obj => !obj.IsDestroyed).Select(obj => obj.Get<Selectable>()).OfType<Selectable>();
}
