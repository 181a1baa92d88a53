using System.Reactive;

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
    /// <summary>Whether reminders are allowed by both the device and the player.</summary>
    IReadOnlyReactiveProperty<bool> NotificationsActivated { get; }

    /// <summary>Whether the player has reminders switched on in the settings.</summary>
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
            .Select(_ => Unit.Default)
            .Merge(storage.StorageUpdate)
            .Subscribe(_ => Recompute());
        Recompute();
        analytics.SendLogs(TutorialStepLogName.Notifications);
    }

    public void ActivateNotifications() => Store(NotificationsConstants.PUSH_ACTIVATED_DEVICE, true);

    public void SetNotificationsEnabledState(bool enabled)
    {
        Store(NotificationsConstants.PUSH_ENABLED, enabled);
        Recompute();
    }

    public void Dispose()
    {
        _subscription?.Dispose();
        _notificationsActivated.Dispose();
    }

    void Recompute() => _notificationsActivated.Value = PushNotificationsActivated && PushNotificationsEnabled;

    void Store(string key, bool value)
    {
        storage.SetValue(key, value);
        storage.Save();
    }

    bool Read(string key, bool otherwise)
    {
        storage.TryGetValueBool(key, ref otherwise);
        return otherwise;
    }
}

/// <summary>Asks the player for permission to show notifications, on platforms that require it.</summary>
public interface INotificationPermission
{
    void Request();
}

/// <summary>Asks for permission at the first start, without waiting for the answer.</summary>
/// <param name="permission">Null on a desktop, which needs no permission.</param>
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
