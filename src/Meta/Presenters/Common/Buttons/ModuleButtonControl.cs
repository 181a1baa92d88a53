/*
 * Fills a module's pooled button from its model. The name, caption, icon and icon state are set
 * once per binding, while the visual state, badge and clicks go through subscriptions in
 * modelBindings and so last as long as the binding. The badge isn't bound directly: the injected
 * strategy does it, so SetDependency must come before the first model.
 */
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Implemented by what the tutorial adds to a module's button, in order to find the button by its module.
/// </summary>
public interface IModuleButtonTutorialTarget
{
    void AttachModuleName(ModuleName name);
}

public sealed class ModuleButtonControl : PoolableBaseControl<IModuleButtonModel>
{
    INotificationBinderStrategy _notificationControlBinder = null!;

    public Button Button { get; set; } = null!;

    [States(typeof(ModuleButtonModel.VisualState))]
    public StateSwitcher Switcher { get; set; } = null!;
    public ExtendedImage Icon { get; set; } = null!;

    [States(typeof(ModuleButtonIconState))]
    public StateSwitcher IconStates { get; set; } = null!;
    public PexaTextWrapper Caption { get; set; } = null!;
    public BadgeNotificationControl Badge { get; set; } = null!;

    public void SetDependency(INotificationBinderStrategy notificationControlBinder) =>
        _notificationControlBinder = notificationControlBinder;

    protected override void OnModelUpdate(IModuleButtonModel model, CompositeDisposable modelBindings)
    {
        var targets = new List<IModuleButtonTutorialTarget>();
        Object.FindAll(targets);
        // A pooled button can show another module on its next binding, so the targets get the name
        // again each time.
        targets.ForEach(target => target.AttachModuleName(model.ModuleName));
        Object.Name = model.ModuleName.ToString();
        // The module's name is also the alias of the caption, so renaming a ModuleName value
        // changes which text is looked up.
        Caption.SetAlias(Object.Name);
        Icon.LoadSpriteByPath(model.IconPath);
        IconStates.SwitchState(model.IconState);
        modelBindings.Add(Button.Clicked.Subscribe(_ => model.Click()));
        modelBindings.Add(model.StateProperty.Subscribe(Switcher.SwitchState));
        modelBindings.Add(model.Badge.Subscribe(badge => _notificationControlBinder.SetBinding(Badge, badge)));
    }
}
