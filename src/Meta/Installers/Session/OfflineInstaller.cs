/*
 * Binds the offline queue together with its storage, its filter, its sender and the handler that
 * is started eagerly. One setting decides whether client states are compared, and it affects both
 * the state provider and the queue.
 */
using Kestro.Offline.Queue;
using Pexa.Meta.Configs.Settings;

namespace Pexa.Meta.Installers;

/// <summary>Binds the queue of offline changes that the server still has to replay.</summary>
[InstallIn(Contexts.Session, InstallStep.Network)]
sealed class OfflineInstaller(IAppSettings<OfflineStateSettings> settings) : Installer
{
    public override void InstallBindings()
    {
        // Missing settings are replaced by a new OfflineStateSettings, so its default decides.
        var comparesStates = (settings.Settings ?? new()).CompareOfflineStateAfterCommandExecution;
        if (comparesStates)
        {
            Container.Single<OfflineClientStateProvider>();
            Container.Single<DevUserStatePersistenceStorage>();
        }
        else
            Container.Single<DummyOfflineClientStateProvider>();

        // The container makes the factory just for this call, and only the storage that it creates
        // is bound.
        Container.Single(c => c.Make<UnacceptedRequestStorageFactory>().Create());
        Container.Single<PrefsStateIDPersistence>();
        // The queue gets the same flag that chose the provider above, so the two have to change
        // together.
        Container.Single<OfflineRequestQueue>().AndSelf().With(comparesStates);
        Container.Single<OfflineRequestDarkPocketFilter>();
        Container.Single<OfflineRequestSendCondition>();
        Container.Single<TimeoutForBatchSizeCalculator>();
        Container.Single<PexaOfflineRequestSender>();
        Container.Single<OfflineModificationCommitter>();
        Container
            .Factory<IResponsePreprocessor>()
            .Making<OfflineQueueResponsePreprocessor<IAProtocolDefinition, MSP.Request>>()
            .With(MSP.Request.PROCESS_OFFLINE_BATCH);
        Container.Single<OfflineQueueHandler>().Eager();
        Container.Single<UnrecoverableErrorHandler>();
    }
}
