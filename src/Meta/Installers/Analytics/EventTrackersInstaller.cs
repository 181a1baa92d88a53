using Pexa.Meta.Platform.Accounts;
using Pexa.Meta.Platform.Analytics;
using Pexa.Meta.Platform.EventTracker;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Session)]
sealed class EventTrackersInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<TestSocialNetwork>().As<ISocialNetwork>();
        Container.Single<FacebookHandlerPexa>().As<FacebookHandler, IInitializable>();
        Container.Single<FacebookEventTracker>().AsSelf();
        if (AppState.IsDevelopment)
        {
            Container.Single<IEventTracker>(c => c.Get<FacebookEventTracker>());
            return;
        }
        Container.Single<TestAttribution>();
        Container.Single(MakeAnalytics).As<FirebaseEventSender, IFirebaseEventSender, IDisposable>();
        Container.Single<RevenueMultiplierProvider>();
        Container.Single<PexaAppsFlyer>().AndSelf();

        // This must be created before the tracker. The tracker starts the service, which may give its data at once.
        Container.Single<AppInstallationEventSender>();
        Container.Single<AppsFlyerEventTracker>().As<AppsFlyerEventTracker, IInitializable, IDisposable>();
        Container.Single<PexaEventTracker>().AsSelf();
        Container.Single<IEventTracker>(c => new EventTrackerAggregate([
            c.Get<AppsFlyerEventTracker>(),
            c.Get<PexaEventTracker>(),
            c.Get<FacebookEventTracker>(),
        ]));
        Container
            .Single(c => new AdRevenueEventTrackerAggregate([
                c.Get<AppsFlyerEventTracker>(),
                c.Get<PexaEventTracker>(),
                c.Get<FirebaseEventSender>(),
            ]))
            .AsSelf();
        Container.Single<AdRevenueService>();
    }

    static FirebaseEventSender MakeAnalytics(Container services) =>
        new(new FileEventSink("analytics"), services.Get<IFirebaseInitializeStatus>());
}
