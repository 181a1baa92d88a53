/*
 * Runs a NetworkChain through balancer, connection, login, zone and active session, and checks the
 * choice of servers and the holding back of events on their own. Builder names the start state,
 * the final state and the success transitions, while States supplies the state objects and the way
 * to connect. The balancer's answer gives ToServer the address, which Connect sets on the
 * TestClient's connection before opening it. That one connection is shared by the states and by
 * the chain's disconnect action, so its activity shows whether the chain has done its work.
 */
using Engine.Hosting;
using Kestro.ConfigVersioning;
using Kestro.Logs;
using Kestro.Networking;
using Kestro.WebRequest;
using Pexa.Servers;

namespace Kestro.Tests;

/// <summary>Plays the chain with both stand-in servers: from nothing to an active session, and back to it after a
/// loss.</summary>
public sealed class ChainTests : IDisposable
{
    readonly Sandbox _box = new();

    public void Dispose() => _box.Dispose();

    [Fact]
    public void The_chain_finds_its_way_and_finds_it_again()
    {
        var servers = new LocalServers(_box.Folder, 0, 0);
        // Port 0 let the system choose, so the actual ports are kept: the balancer client has its
        // address fixed, and restarted servers must be found there.
        var metaPort = servers.Meta.Port;
        var balancerPort = new Uri(servers.Balancer.Url).Port;
        // The client must not log in by itself, because that is the job of the chain's login
        // state.
        var client = new TestClient(_box, 0, logsIn: false);
        var balancer = new Balancer(servers.Balancer.Url);
        using var chain = new Builder().Build(client.Connection.Disconnect, States(client, balancer), new Lines());
        Assert.True(chain.IsChainValid());
        var errors = new List<string?>();
        chain.OnStateEndedWithoutSuccess += (_, error) => errors.Add(error?.Error);
        // The chain creates its states itself, so the test catches the active one as it is about
        // to start. The listener has to be in place before StartChain.
        ActiveNetworkState? active = null;
        chain.OnStatePreStartEvent.addEventListener(
            typeof(ActiveNetworkState),
            e => active = (ActiveNetworkState)e.Content!
        );

        chain.StartChain();
        client.Until(() => chain.GetCurrentStateType() == typeof(ActiveNetworkState));
        Assert.True(client.Connection.IsConnectionActive());
        Assert.Empty(errors);

        // Reports a loss while the servers are still up. The chain must disconnect during this
        // call, then return through the balancer to a new session with just this one error.
        active!.OnConnectionLost();
        Assert.False(client.Connection.IsConnectionActive());
        client.Until(() => client.Connection.IsConnectionActive());
        Assert.Equal(["Connection Lost"], errors);
        errors.Clear();
        // An open connection is not yet a session; login and joining the zone still follow, so the
        // servers must not be stopped before this.
        client.Until(() => chain.GetCurrentStateType() == typeof(ActiveNetworkState));

        servers.Dispose();
        // The first error is the lost connection, the second the balancer request that now fails.
        // Waiting for a third shows that the chain keeps trying; its text is not compared.
        client.Until(() => errors.Count >= 3);
        Assert.Equal(["TCP Connection error: CONNECTION_LOST", "Config Manager failed: []"], errors[..2]);
        // The chain was not stopped or restarted, so its own retries must find the servers on the
        // old ports.
        servers = new LocalServers(_box.Folder, metaPort, balancerPort);
        client.Until(() => chain.GetCurrentStateType() == typeof(ActiveNetworkState));
        chain.StopChain();
        Assert.False(client.Connection.IsConnectionActive());
        servers.Dispose();
    }

    [Fact]
    public void Every_server_has_its_turn()
    {
        // The lightest load goes first, and equal loads keep the order they were added in: x and z
        // at 0.2, then y at 0.5. When all have been handed out, the round begins again with x. The
        // key "x:1" is split, so ip is just "x".
        var settings = new BalancerSettings
        {
            load = new()
            {
                ["x:1"] = 0.2f,
                ["y:2"] = 0.5f,
                ["z:3"] = 0.2f,
            },
        };
        Assert.Equal(["x", "z", "y", "x"], Enumerable.Range(0, 4).Select(_ => settings.getBalancerItem()!.ip));
    }

    [Fact]
    public void The_dark_pocket_keeps_events_in_order()
    {
        var pocket = new DarkPocket();
        using var listener = new DarkPocketBufferedEventListner(TestClient.Commands, pocket);
        var told = new List<string>();
        foreach (var cmd in (string[])["join_zone", "kick"])
            listener.AddEventListener(cmd, e => told.Add(e.cmd));
        // Creating the object enters the pocket and leaving the block exits it, which releases
        // what was held back.
        using (new DarkPocketAutoExit(pocket, "Fight"))
        {
            Tell("join_zone");
            Tell("kick"); // can't wait
            // The pocket is already occupied under this name, so a second entry is refused.
            Assert.False(pocket.Enter("Fight"));
            Assert.Equal(["kick"], told);
        }
        // The held event arrives after "kick", although it was told first.
        Assert.Equal(["kick", "join_zone"], told);

        // Apart from the command definition the event is empty, so the definition alone decides
        // whether it may wait.
        void Tell(string cmd) =>
            listener.CallEvent(
                new NetworkEvent(null, 0, "", 0, null, TestClient.Commands.GetEventDefinition(cmd), null)
            );
    }

    static TCPNetworkStateFactory<ServerRequest, ServerEvent> States(TestClient client, Balancer balancer)
    {
        // Patience is in seconds, as the states take it, while the two timeouts here want
        // milliseconds.
        const int Patience = (int)TestClient.Patience;
        return new(
            client,
            new() { ConnectTimeout = Patience * 1000, LoginTimeout = Patience * 1000 },
            data => client.Connection.RequestLogin(data),
            Connect,
            OwnState,
            new NoApplicationEvents()
        );

        // Creates the two states that need objects of this test; for other types it answers null.
        NetworkStateBase? OwnState(Type type) =>
            type == typeof(BalancerNetworkState)
                ? new BalancerNetworkState(balancer, new ConfigVersion("1.0.0.1-test", null), Patience)
            : type == typeof(JoinZone) ? new JoinZone(client)
            : null;

        // The address must be set before Connect, since after a new balancer answer it may differ
        // from the last one.
        void Connect(string host, int port)
        {
            client.Connection.Server = host;
            client.Connection.TCPPort = port;
            client.Connection.Connect();
        }
    }

    sealed class Builder : ChainBuilder
    {
        protected override NetworkChain CreateChain(
            Action disconnect,
            INetworkStateFactory? states,
            ITransitionFactory transitions,
            ILog log
        ) => new Chain(disconnect, states, transitions, log);

        protected override void SetupInitialState(IChainSetup chain) => chain.SetStartState<BalancerNetworkState>();

        protected override void SetupFinalState(IChainSetup chain) => chain.SetFinalStates(typeof(ActiveNetworkState));

        protected override ITransitionFactory GetTransitionFactory()
        {
            var transitions = new TCPTransitionFactory();
            transitions.AddSuccessTransition<BalancerNetworkState, ToServer>();
            transitions.AddSuccessTransition<ConnectionNetworkState, SimpleTransitionStrategy<LoginNetworkState>>();
            transitions.AddSuccessTransition<LoginNetworkState, SimpleTransitionStrategy<JoinZone>>();
            transitions.AddSuccessTransition<JoinZone, SimpleTransitionStrategy<ActiveNetworkState>>();
            // A finished timeout leads to the balancer and not to the connection, so each new
            // attempt asks afresh which server to use.
            transitions.AddSuccessTransition<TimeoutNetworkState, SimpleTransitionStrategy<BalancerNetworkState>>();
            return transitions;
        }
    }

    /// <summary>
    /// Serves as its own timeout source, with a short pause so that retries do not slow the test.
    /// </summary>
    sealed class Chain(Action disconnect, INetworkStateFactory? states, ITransitionFactory transitions, ILog log)
        : NetworkChain(disconnect, states, transitions, log),
            ITimeoutManager
    {
        protected override ITimeoutManager GetTimeoutStateData() => this;

        public float GetTimeout() => 0.05f;
    }

    sealed class ToServer : TypedTransition<INetworkBalancerManager>
    {
        public override IReadOnlyList<Type> GetPossibleTransitions() => [typeof(ConnectionNetworkState)];

        /// <summary>
        /// The chosen item travels as the content of the next state, which learns its address from
        /// it. Without a balancer or settings the content is null.
        /// </summary>
        protected override NextStateInfo GetNextState(INetworkBalancerManager? balancer) =>
            new(typeof(ConnectionNetworkState), balancer?.getBalancerItem());
    }

    sealed class JoinZone(TestClient client)
        : JoinZoneNetworkStateBase<ServerEvent>(TestClient.JoinZone, TestClient.Patience, client)
    {
        /// <summary>
        /// The arrival of the event is enough; its content is not looked at.
        /// </summary>
        protected override void HandleJoinZone(NetworkEvent e) => OnSuccess(null);
    }

    /// <summary>
    /// Fetches settings from the local balancer and answers questions from the last successful
    /// download. Before one, getBalancerItem and getConfigURL give null, while getConfigVersion
    /// would throw.
    /// </summary>
    sealed class Balancer(string url) : INetworkBalancerManager
    {
        readonly KestroWebHelper _web = new(new NoApplicationEvents());

        public BalancerSettings? balancerSettings { get; private set; }
        public event Action? onSuccess;
        public event Action<string?>? onFail;

        public IDownloadOperation Download(IConfigVersion currentVersion, bool checkCert = true, int timeout = 10) =>
            new Running(
                _web.SendRequest(
                    url.AddUrlParameter("fv", currentVersion.Full),
                    request =>
                    {
                        // Settings are stored before onSuccess is raised, because listeners may
                        // ask for a server at once.
                        balancerSettings = request.GetJson<BalancerSettings>();
                        onSuccess?.Invoke();
                    },
                    _ => onFail?.Invoke(null),
                    timeout: timeout,
                    checkCert: checkCert
                )
            );

        public IDownloadOperation Download(bool checkCert = true, int timeout = 10) =>
            throw new NotSupportedException();

        public BalancerItem? getBalancerItem() => balancerSettings?.getBalancerItem();

        public IConfigVersion getConfigVersion() => new ConfigVersion(balancerSettings!.version!.currentVersion!, null);

        public BalancerSettings.ServerMaintenance? getServerMaintenance() => null;

        public string? getConfigURL() => balancerSettings?.version?.url;

        sealed class Running(KestroWebRequest request) : IDownloadOperation
        {
            public void Abort() => request.Abort();
        }
    }

    /// <summary>
    /// Ignores notes and warnings but fails the test on an error; the exception is thrown inside
    /// the code that logs.
    /// </summary>
    sealed class Lines : ILog
    {
        public void Log(string text) { }

        public void LogWarning(string text) { }

        public void LogError(string text) => Assert.Fail(text);
    }
}
