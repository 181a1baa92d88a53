/*
 * Builds a dialog's buttons from pooled views and gives them back when the row is unbound,
 * disabled or filled again. Creation records a view in _buttons, for its release, and a
 * PoolableButtonControl also in _buttonTypes, for clicking by type. Both collections are emptied
 * together, so the lookup holds no released view.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>The row of buttons in a dialog, in the order of its model.</summary>
public sealed class PoolableButtonsControl : BaseControl<IPoolableButtonsPresentationModel>
{
    readonly List<PoolableBaseControl> _buttons = [];
    /// <summary>
    /// Holds the first button of a type. A later one of the same type is shown, but ClickButton
    /// can't reach it.
    /// </summary>
    readonly Dictionary<ButtonType, PoolableButtonControl> _buttonTypes = [];
    IPoolableControlsFactory _poolableFactory = null!;

    public void SetDependency(IPoolableControlsFactory poolableFactory) => _poolableFactory = poolableFactory;

    /// <summary>Clicks the button with the least consequences.</summary>
    public void ClickCloseButtonWithPriority()
    {
        // ClickButton clicks as a side effect, and && stops at the first type that exists. With a
        // Secondary and a Primary button, only Secondary is clicked, even if its model is
        // disabled.
        if (
            !ClickButton(ButtonType.Undefined)
            && !ClickButton(ButtonType.Secondary)
            && !ClickButton(ButtonType.Primary)
        )
            Log.Info("Coudln't find any of Undefined, Secondary, Primary butons");
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        ReleaseButtons();
        foreach (var model in Model.ButtonModels)
        {
            var control = _poolableFactory.Create(model, Object);
            _buttons.Add(control);
            if (control is PoolableButtonControl button && !_buttonTypes.TryAdd(model.ButtonType, button))
                Log.Warning($"More than 1 buttons of type {model.ButtonType} were added");
        }
        LayoutPass.Rebuild(Object.GetOrAdd<RectTransform>());
    }

    protected override void OnUnbind() => ReleaseButtons();

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Otherwise the buttons would be destroyed with their dialog, and the pool would never get them back.
        ReleaseButtons();
    }

    bool ClickButton(ButtonType buttonType)
    {
        var button = _buttonTypes.GetValueOrDefault(buttonType);
        button?.InvokeClick();
        return button != null;
    }

    /// <summary>
    /// Clearing the lists lets this run several times in a row, as on disabling and then unbinding:
    /// the second call finds nothing to release.
    /// </summary>
    void ReleaseButtons()
    {
        foreach (var button in _buttons)
            button.Release();
        _buttons.Clear();
        _buttonTypes.Clear();
    }
}
