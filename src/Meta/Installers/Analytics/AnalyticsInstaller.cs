using Kestro.Logs;
using Kestro.Mediator;
using Pexa.Meta.Platform.Analytics;

namespace Pexa.Meta.Installers;

/// <summary>Binds the logging of analytics events. It runs before the features, because some of them report an event
/// when they start.</summary>
[InstallIn(Contexts.Session, InstallStep.PlayerState)]
sealed class AnalyticsInstaller : Installer
{
    const int MaxErrorsInFile = 100;

    public override void InstallBindings()
    {
        Container.Given(new BaseEventLogger.LoggerData());
        Container.Single<AnalyticsDataSaver>();
        Container.Single(MakeThinner).AsInterfaces().AndSelf();
        Container.Single<ProjectAnalyticsEventLogDataInjector>();
        Container.Single<EventLogger>();
        Container.Single<ErrorLogSaver>().With(MaxErrorsInFile).Eager();
        Container.Single<TutorialStepAnalyticsLogMessenger>();
    }

    static EventThinner MakeThinner(Container services)
    {
        var mediator = services.Get<IMediator>();
        return new(
            mediator.Dispatch(new AnalyticQuery.GetAnalyticsEventTypes()),
            mediator.Dispatch(new AnalyticQuery.GetLogLevelMap()),
            services.Get<PexaNetworkChainObserver>()
        );
    }
}
