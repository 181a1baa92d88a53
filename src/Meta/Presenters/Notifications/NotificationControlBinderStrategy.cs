/*
 * Decides when a badge may be bound to its control. Before Initialize, SetBinding stores the model
 * and hides the control; Initialize then binds what has waited, and later calls bind at once.
 */
namespace Pexa.Meta.Presenters.Common;

public interface INotificationBinderStrategy
{
    void SetBinding(BaseControl<BadgeNotificationModel> control, BadgeNotificationModel model);
}

/// <summary>Binds badges to their controls. Until the menus have started, the badges are held back.</summary>
public sealed class NotificationControlBinderStrategy : INotificationBinderStrategy, IInitializable
{
    /// <summary>
    /// Keyed by control, so a later model replaces an earlier one and only the latest gets bound.
    /// </summary>
    readonly Dictionary<BaseControl<BadgeNotificationModel>, BadgeNotificationModel> _waiting = [];
    bool _canBind;

    public void SetBinding(BaseControl<BadgeNotificationModel> control, BadgeNotificationModel model)
    {
        if (_canBind)
        {
            control.SetBindingAndSetActive(model);
            return;
        }
        _waiting[control] = model;
        control.UnbindAndDisableSceneObject();
    }

    public void Initialize()
    {
        // Set first, so that a SetBinding call made while the waiting badges are bound goes
        // straight through.
        _canBind = true;
        var waiting = _waiting.ToArray();
        _waiting.Clear();
        // A control may have been destroyed while its badge was waiting.
        foreach (var (control, model) in waiting)
            if (!control.IsDestroyed)
                control.SetBindingAndSetActive(model);
    }
}
