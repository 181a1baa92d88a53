/*
 * Wires the connection in five groups: the choice of the server, the chain of connection steps,
 * the requests, the server time and the handlers of server events. InstallBindings calls them in
 * an order that matters for disposal, so the chain has to stay ahead of the requests.
 * NetworkStateFactory, bound with the chain, creates the steps and takes the connection that
 * BindRequests binds. Services that have to react without being asked for are bound as eager.
 */
using Kestro.WebRequest;

namespace Pexa.Meta.Installers;

/// <summary>Binds the connection to the meta server. The handlers of its events are bound by the features.</summary>
[InstallIn(Contexts.Session, InstallStep.Network)]
sealed class NetworkInstaller(SessionOptions options) : Installer
{
    public override void InstallBindings()
    {
        BindBalancer();
        BindChain();
        BindRequests();
        BindTime();
        BindEventHandlers();
    }

    void BindBalancer()
    {
        var production = Container.Single<ProductionServerSettingsProvider>();
        // In development the production settings go only to the debug provider, which answers
        // other services in their place. Otherwise they are bound without this restriction.
        if (options.IsDevelopment)
        {
            production.OnlyFor<DebugServerSettingsProvider>();
            Container.Single<DebugServerSettingsProvider>().AndSelf();
        }
        Container.Single<WorldContainer>();
        Container.Single<WorldChangeHandler>();
        Container.Single<NetworkBalancerManager>();
        Container.Single<RefusedConfigs>();
        Container.Single<ConfigHandler>();
    }

    /// <summary>Binds the network chain. It is bound before the requests, and so disposed before them. Otherwise, the
    /// requests that are cancelled at the end would start another attempt to connect.</summary>
    void BindChain()
    {
        Container.Single<PexaNetworkChain>().AndSelf().With(KestroNetworkLog.Instance);
        Container.Single<PexaNetworkChainObserver>().AndSelf();
        Container.Single<NetworkStateFactory>();
        Container.Single<NetworkTransitionFactory>();
        Container.Single<ConfigNetworkTransition>();
        Container.Single<PexaTimeoutManager>();
        // This handler and the next are eager, because they have to exist before the events of the
        // chain arrive.
        Container.Single<ConnectionHandler>().Eager();
        Container.Single<PlayerHandler>().Eager();
        Container.Single<NetworkTimeOutHandler>();
        Container.Single<UserInfoGlobalModel>();
        Container.Single<DarkPocket>().AndSelf();
        Container.Single<DarkPocketConnectionRestarter>();
    }

    void BindRequests()
    {
        Container.Given(MSPContainer.GetProtocolDefinition()).AsInterfaces();
        Container.Single<NetworkEventFactory>();
        Container.Single<PexaAuthManager>();
        Container.Single<SFSPexaProtocol>().As<SFSProtocol>();
        // AndSelf keeps the class itself available, which NetworkStateFactory asks for. Without
        // removes the event consumer from the contracts, so a service that asks for that interface
        // isn't given the connection.
        Container.Single<PexaSFSConnection>().AndSelf().Without(typeof(Carrow.CarrowEventConsumer));
        Container.Single<ServerWait>().AndSelf();
        Container.Single<RequestErrorHandler>();
        Container.Single<DarkPocketBufferedEventListner>().AndSelf();
        // What gets bound is a factory, so its users can make senders of their own instead of
        // sharing one.
        Container.Factory<IPexaNetworkSender>().Making<NetworkRequestSender>();
        Container.Single<PexaNetworkConnectionProxy>().Eager();
        Container.Single<TimeoutHolder>();
        Container.Single<RequestVersionInspector>().AndSelf();
        Container.Single<ARPCExecutor>();
        Container.Single<ARPCExecutorDefaultErrorHandler>().AndSelf();
    }

    void BindTime()
    {
        // Bound under its own class alone, so it has to be asked for explicitly and doesn't take
        // the place of the NetworkRequestSender from the factory above.
        Container.Single<NetworkRequestSenderWithoutQueue>().AsSelf();
        Container.Single<PingManager>().Eager();
        Container.Single<MultiplePingsFailedHandler>();
        Container.Single<ServerTimeProvider>();
        Container.Single<PexaTimeDispatcher>().AndSelf();
    }

    /// <summary>
    /// The handlers are eager, since they have to be there when their event arrives. The checker
    /// isn't, and is created when something needs it.
    /// </summary>
    void BindEventHandlers()
    {
        Container.Single<ServerMaintenanceChecker>();
        Container.Single<KickEventHandler>().Eager();
        Container.Single<UpdateVersionEventHandler>().Eager();
        Container.Single<BanRecordEventHandler>().Eager();
        Container.Single<ServerMaintenanceHandler>().AndSelf().Eager();
        Container.Single<BanEventHandler>().Eager();
    }
}
