using Pexa.Meta.Platform.Notifications;

namespace Pexa.Meta.Installers;

/// <summary>Binds the reminders. They are installed last, because they use the language from the settings. The order of
/// the bindings matters: the list of reminders and the player's switch must be read before the decorator uses
/// them.</summary>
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
