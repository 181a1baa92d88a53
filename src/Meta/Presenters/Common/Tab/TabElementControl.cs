/*
 * Binds a pooled tab to its model: the base class connects name, button, state, lock and badge,
 * and leaves the looks to three abstract methods. TabElementControl implements these with state
 * switchers, and also passes the tab's name to a tutorial target if there is one.
 */
namespace Pexa.Meta.Presenters.Common;

public abstract class BaseTabElementControl : PoolableBaseControl<IBaseTabElementControlModel>
{
    /// <summary>
    /// Used as soon as a badge model is published, so SetDependency has to come before the binding.
    /// </summary>
    INotificationBinderStrategy _notificationBinderStrategy = null!;

    public LabelControl NameLabel { get; set; } = null!;
    public ButtonControl Button { get; set; } = null!;
    public BadgeNotificationControl? Badge { get; set; }

    public void SetDependency(INotificationBinderStrategy notificationBinderStrategy) =>
        _notificationBinderStrategy = notificationBinderStrategy;

    protected override void OnModelUpdate(IBaseTabElementControlModel model, CompositeDisposable modelBindings)
    {
        // A pooled view may still look like its previous tab. This has to precede the State
        // subscription, or it could overwrite a state that was just published.
        Reset();
        NameLabel.SetBinding(model.Name);
        Button.SetBinding(model.Button);
        modelBindings.Add(model.State.Subscribe(ChangeState));
        modelBindings.Add(model.Locked.Subscribe(ChangeLockState));
        if (Badge != null)
            modelBindings.Add(
                model.NotificationModel.Subscribe(badge => _notificationBinderStrategy.SetBinding(Badge, badge))
            );
    }

    protected abstract void Reset();
    protected abstract void ChangeState(TabElementState state);
    protected abstract void ChangeLockState(bool locked);
}

/// <summary>
/// Implemented by what the tutorial adds to a tab, in order to find the tab by the localisation key of its name.
/// </summary>
public interface ITabTutorialTarget
{
    void AttachAlias(string? alias);
}

public sealed class TabElementControl : BaseTabElementControl
{
    const string LOCKED = "Locked",
        UNLOCKED = "Unlocked";

    [States(typeof(TabElementState))]
    public StateSwitcher Looks { get; set; } = null!;

    /// <summary>
    /// Optional; without it a change of the lock isn't shown.
    /// </summary>
    [States(LOCKED, UNLOCKED)]
    public StateSwitcher? LockLooks { get; set; }

    protected override void OnModelUpdate(IBaseTabElementControlModel model, CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(model, modelBindings);
        // Repeated on each binding, as a reused view gets a tab with another name.
        Object.Find<ITabTutorialTarget>()?.AttachAlias(model.Name.LabelValue);
    }

    /// <summary>
    /// Touches only Looks; LockLooks is set by the Locked subscription.
    /// </summary>
    protected override void Reset() => Looks.SwitchState(TabElementState.Inactive);

    protected override void ChangeState(TabElementState state) => Looks.SwitchState(state);

    protected override void ChangeLockState(bool locked) => LockLooks?.SwitchState(locked ? LOCKED : UNLOCKED);
}
