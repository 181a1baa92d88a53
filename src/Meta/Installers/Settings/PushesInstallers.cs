using Pexa.Meta.Platform.Notifications;

namespace Pexa.Meta.Installers;

/// <summary>Last of all, since reminders speak the language that the settings have chosen. The order matters: the list
/// and the switch are read before the decorator acts on them.</summary>
[InstallIn(Contexts.Session, InstallStep.Last)]
sealed class LocalPushInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<NotificationsPoolHolder>();
        Container
            .Single<PexaPushNotifications>()
            .With(PexaPathsUtil.GameDataCombine("User", "data", "LocalPushNotifications.json"));
        Container.Single<NotificationSpriteProvider>();
        Container.Single(MakeSender).AsSelf();
        Container.Single<AndroidNotificationsActivatedStateHolder>();
        Container.Single<PexaLocalPushDecorator>();
        Container.Single<TestPushService>();
        Container.Single(MakeMessaging).AsInterfaces();
    }

    static FirebaseInitializer MakeMessaging(Container services) =>
        new(services.Get<INotificationsActivatedStateHolder>().NotificationsActivated, services.Get<IPushService>());

    static LocalPushBase MakeSender(Container services) =>
        OperatingSystem.IsIOS() ? services.Make<LocalPushIOS>()
        : Engine.Hosting.Notifications.IsPermitted ? services.Make<LocalPushAndroid>()
        : services.Make<LocalPushStandalone>();
}

[InstallIn(Contexts.Meta, InstallStep.Last)]
sealed class PushesInstaller : Installer
{
    public override void InstallBindings() => Container.Single<PushesInitializer>().Eager();
}
