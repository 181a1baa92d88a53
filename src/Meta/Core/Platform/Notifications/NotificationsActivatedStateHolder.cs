namespace Pexa.Meta.Platform.Notifications;

public static class NotificationsConstants
{
    public const string PUSH_ACTIVATED_DEVICE = "psdv";
    public const string PUSH_ENABLED = "psen";
    public const string DEFAULT_TITLE = "push_title";
    public const string DEFAULT_CHANEL_ID = "default";
}

public interface INotificationsActivatedStateHolder
{
    /// <summary>Both the device and the player allow them.</summary>
    IReadOnlyReactiveProperty<bool> NotificationsActivated { get; }

    /// <summary>The player's own switch.</summary>
    bool PushNotificationsEnabled { get; }

    void SetNotificationsEnabledState(bool enabled);
}

public class NotificationsActivatedStateHolder(
    IKeyRoutingVariableStorage storage,
    ITutorialStepAnalyticsLogMessenger analytics
) : INotificationsActivatedStateHolder, IInitializable, IDisposable
{
    readonly ReactiveProperty<bool> _notificationsActivated = new();
    IDisposable? _subscription;

    public IReadOnlyReactiveProperty<bool> NotificationsActivated => _notificationsActivated;
    public bool PushNotificationsEnabled => Read(NotificationsConstants.PUSH_ENABLED, true);
    public bool PushNotificationsActivated => Read(NotificationsConstants.PUSH_ACTIVATED_DEVICE, ActivatedByDefault);

    protected virtual bool ActivatedByDefault => true;

    public virtual void Initialize()
    {
        _subscription = storage
            .OnSetVariable.Where(variable => variable.Key == NotificationsConstants.PUSH_ACTIVATED_DEVICE)
            .Subscribe(_ => Recompute());
        Recompute();
        analytics.SendLogs(TutorialStepLogName.Notifications);
    }

    public void ActivateNotifications() => storage.SetValue(NotificationsConstants.PUSH_ACTIVATED_DEVICE, true);

    public void SetNotificationsEnabledState(bool enabled)
    {
        storage.SetValue(NotificationsConstants.PUSH_ENABLED, enabled);
        Recompute();
    }

    public void Dispose()
    {
        _subscription?.Dispose();
        _notificationsActivated.Dispose();
    }

    void Recompute() => _notificationsActivated.Value = PushNotificationsActivated && PushNotificationsEnabled;

    bool Read(string key, bool otherwise)
    {
        storage.TryGetValueBool(key, ref otherwise);
        return otherwise;
    }
}

/// <summary>A platform that wants to be asked before anything is shown.</summary>
public interface INotificationPermission
{
    void Request();
}

/// <summary>Asks for the permission at the first start, and does not wait for the answer.</summary>
/// <param name="permission">None on a desktop, which asks nobody.</param>
public sealed class AndroidNotificationsActivatedStateHolder(
    IKeyRoutingVariableStorage storage,
    ITutorialStepAnalyticsLogMessenger analytics,
    INotificationPermission? permission = null
) : NotificationsActivatedStateHolder(storage, analytics)
{
    protected override bool ActivatedByDefault => false;

    public override void Initialize()
    {
        base.Initialize();
        if (PushNotificationsActivated)
            return;
        permission?.Request();
        ActivateNotifications();
    }
}
