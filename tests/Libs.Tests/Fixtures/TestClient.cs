/*
 * Joins a connection, a ping manager and a request queue into one client, and plays the small
 * parts that they and the offline queue ask for itself. Requests from Ask and send go through
 * Queue to Connection, while pings go around the queue through Direct. What comes back is noted in
 * Happened, and server events are also handed on to the listeners in _told. Progress depends on
 * Until, which updates the connection and lets the sandbox run its frames. The offline queue
 * exists only after OpenOfflineQueue.
 */
using Engine.Hosting;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Kestro.Networking;
using Kestro.Networking.Proto;
using Kestro.Offline.Proto;
using Kestro.Offline.Queue;
using Kestro.Utils;
using Newtonsoft.Json.Linq;
using pexaDTO;
using Timestamp = Kestro.Networking.Proto.Timestamp;

namespace Kestro.Tests;

/// <summary>A small game on the real connection: it knows a few commands, sends them through a queue, and has an
/// offline queue.</summary>
sealed class TestClient
    : INetworkConnection<ServerRequest, ServerEvent>,
        IAuthManager,
        ISyncWatchPersistentStorage,
        IOfflineRequestSendCondition,
        IOfflineClientStateProvider,
        ILastUserStatePersistenceStorage,
        IStateIDPersistence
{
    public static readonly ServerRequest Ping = new("PING"),
        GetPlayer = new("GET_PLAYER"),
        CreatePlayer = new("CREATE_PLAYER"),
        GetVar = new("GET_VAR"),
        SetVar = new("SET_VAR"),
        Batch = new("PROCESS_OFFLINE_BATCH"),
        Cheat = new("CHEAT_CURRENCIES"),
        GiveOrders = new("CHEAT_PENDING_ORDER");
    public static readonly ServerEvent JoinZone = new("JOIN_ZONE"),
        Kick = new("KICK");
    /// <summary>
    /// This has to stay below the requests and events: static fields are set in the order of the
    /// text, and Table uses them as keys.
    /// </summary>
    public static readonly NetworkProtocolDefinitionContainer<ServerRequest, ServerEvent> Commands = Table();

    /// <summary>Seconds to wait for an answer that has to come, even if the machine is busy.</summary>
    public const float Patience = 20;

    readonly Sandbox _box;
    /// <summary>
    /// Listeners for server events, kept by command string, because that is the name an event
    /// arrives with.
    /// </summary>
    readonly NetworkEventListner _told = new();
    public readonly SFSConnection<NetworkProtocolDefinitionContainer<ServerRequest, ServerEvent>> Connection;
    public readonly PingManagerCommon<ServerRequest> Pings;
    public readonly GenericRequestQueue Queue;
    /// <summary>
    /// Connection events, names of server events and "restart" in one list, in the order they came,
    /// so a test can check the order across all three.
    /// </summary>
    public readonly List<string> Happened = [];
    /// <summary>
    /// Null until OpenOfflineQueue is called.
    /// </summary>
    public OfflineRequestQueue? Offline;

    public TestClient(
        Sandbox box,
        int port,
        string login = "someone",
        float requestTimeout = Patience,
        bool logsIn = true
    )
    {
        _box = box;
        Login = login;
        RequestTimeout = requestTimeout;
        var events = new NetworkEventFactory(new Errors());
        Connection = new(Commands, events)
        {
            Protocol = new Protocol(),
            Data = new(this),
            Version = 1,
            TCPPort = port,
        };
        Connection.OnConnectionEvent.addAnyListener(e => Happened.Add($"{e.Event}"));
        // The login follows as soon as the connection reports that it is up. With logsIn false a
        // test can ask for it at a moment of its own, or not at all.
        if (logsIn)
            Connection.OnConnectionEvent.addEventListener(ConnectionEvent.CONNECTION, _ => Connection.RequestLogin());
        // The name is noted before the listeners run, so a listener already finds its event in
        // Happened.
        Connection.OnServerEvent.addAnyListener(e =>
        {
            Happened.Add(e.Event!);
            _told.CallEvent((NetworkEvent)e.Content!);
        });
        Pings = new(this, new NoApplicationEvents());
        // Pings are sent past the queue, so a request that is waiting there does not hold them
        // back.
        Pings.Init(Ping, new Direct(this), new() { Delay = 50, FailAttempts = 2 });
        // The queue gets functions in place of the connection itself. When it asks for a restart,
        // nothing is restarted; the wish is just noted in Happened.
        Queue = new(
            (cmd, message, timeout, callback, data) => Connection.send(cmd, message, timeout, callback, data),
            Connection.RemoveCallbacks,
            Connection.RemoveCallbacks,
            Pings,
            Commands,
            () => new() { TestingPingTimeout = 200 },
            (reason, _) => Happened.Add("restart"),
            events
        );
    }

    public string Login { get; }
    /// <summary>
    /// Read anew for each request that brings no timeout of its own, and for the offline batches,
    /// so a change in the middle of a test takes effect.
    /// </summary>
    public float RequestTimeout { get; set; }

    public EventListener<ConnectionEvent> OnConnectionEvent => Connection.OnConnectionEvent;
    public INetworkProtocolDefinitionContainer<ServerRequest, ServerEvent> ProtocolDefinition => Commands;

    /// <summary>
    /// The accessors keep no subscriber, because this client does not raise the event. The same
    /// holds for OnNetworkCutoff.
    /// </summary>
    public event Action? OnNetworkEstablished
    {
        add { }
        remove { }
    }
    public event Action<string>? OnNetworkCutoff
    {
        add { }
        remove { }
    }

    public System.Type? GetCurrentStateType() => null;

    public bool IsNetworkEstablished() => Connection.IsConnectionActive();

    public void UpdateNetwork() => Connection.Update();

    void IAuthManager.Clear() { }

    /// <summary>Connects, and waits until the server has let the player in.</summary>
    public TestClient Join()
    {
        Connection.Connect();
        // The event arrives under its name in lower case, not under the key JOIN_ZONE. Happened
        // keeps old entries, so a second Join needs the list cleared first in order to wait.
        Until(() => Happened.Contains("join_zone"));
        return this;
    }

    /// <summary>
    /// The connection is updated before each check, the first one included, so answers that have
    /// already arrived count. The sandbox gives up after its own limit of tries.
    /// </summary>
    public void Until(Func<bool> condition) =>
        _box.Until(() =>
        {
            Connection.Update();
            return condition();
        });

    /// <summary>Sends a request through the queue, and waits until it has ended.</summary>
    public NetworkEvent Ask(ServerRequest request, IMessage message)
    {
        // The callback runs inside Until and fills this in. The event may just as well be an
        // error, which the caller has to check.
        NetworkEvent? end = null;
        send(request, message, e => end = e);
        Until(() => end != null);
        return end!;
    }

    /// <summary>
    /// Turns the request into its command string, which is what the queue works with, and puts
    /// RequestTimeout in place of a missing timeout.
    /// </summary>
    public void send(
        ServerRequest request,
        IMessage e,
        Action<NetworkEvent>? callback = null,
        object? data = null,
        float? timeout = null,
        bool next = false,
        bool useTimeoutInQueue = true
    ) =>
        Queue.AddRequest(
            Commands[request].CommandString,
            e,
            callback,
            data,
            timeout ?? RequestTimeout,
            next,
            useTimeoutInQueue
        );

    public void addEventListener(ServerEvent e, Action<NetworkEvent> callback) =>
        _told.AddEventListener(Commands[e].CommandString, callback);

    public void removeEventListener(ServerEvent e, Action<NetworkEvent> callback) =>
        _told.RemoveEventListener(Commands[e].CommandString, callback);

    public void RemoveCallbacks(Action<NetworkEvent> callback) => Queue.RemoveCallbacks(callback);

    public void RemoveCallbacks(object target) => Queue.RemoveCallbacks(target);

    /// <summary>Opens the offline queue, whose files are in the sandbox.</summary>
    public OfflineRequestQueue OpenOfflineQueue()
    {
        var storage = OpenStorage(_box.Folder);
        // The ids go on from the last request that is still stored: with 4 and 5 in the queue this
        // becomes 5, with an empty queue 0.
        CurrentID = storage.UnacceptedRequest.LastOrDefault()?.RequestID ?? 0;
        // The client passes itself for several parameters, since it implements the interfaces for
        // sending, state and ids.
        Offline = new(
            this,
            this,
            new OfflineRequestSender<ServerRequest>(this, this, Batch, () => RequestTimeout, _ => 0),
            this,
            this,
            storage
        );
        // This has to wait until here, because the preprocessor needs the offline queue that was
        // just made.
        Connection.SetPreprocessor(
            new OfflineQueueResponsePreprocessor<
                NetworkProtocolDefinitionContainer<ServerRequest, ServerEvent>,
                ServerRequest
            >(Commands, Offline, Batch)
        );
        return Offline;
    }

    /// <summary>
    /// Static, so that EndedWriter can open the same files in a process that has no client. The
    /// queue and its hash lie in two files of the folder, and the hashes are initialized before the
    /// storage that is validated with them.
    /// </summary>
    public static PersistentUnacceptedRequestStorage OpenStorage(string folder)
    {
        var hashes = new ValidHashStorage(new FileBinaryIo(Path.Combine(folder, "queue.hash")));
        hashes.Initialize();
        var storage = new PersistentUnacceptedRequestStorage(
            new UnacceptedRequestStorage(),
            new ValidatingFileBinaryIo(
                new FileBinaryIo(Path.Combine(folder, "queue")),
                hashes,
                new SHA1Hasher(),
                [7, 1, 3]
            )
        );
        storage.Initialize();
        return storage;
    }

    /// <summary>
    /// Offline requests may leave as soon as the connection is active, and wait until then.
    /// </summary>
    bool IOfflineRequestSendCondition.CanSend() => Connection.IsConnectionActive();

    /// <summary>
    /// This small game has no state of its own, so the state is empty for each id, and the stored
    /// one below is empty as well.
    /// </summary>
    ArraySegment<byte> IOfflineClientStateProvider.GetState(long stateId) => [];

    ArraySegment<byte> ILastUserStatePersistenceStorage.Read() => [];

    void ILastUserStatePersistenceStorage.Write(ArraySegment<byte> state) { }

    /// <summary>
    /// Held in memory alone. After a new start OpenOfflineQueue sets it again from the stored
    /// requests.
    /// </summary>
    public long CurrentID { get; set; }

    void IStateIDPersistence.Clear() => CurrentID = 0;

    public Timestamp? getCurrentServerTime(bool strict = false) => Pings.getCurrentServerTime(strict);

    /// <summary>
    /// The server's time is in milliseconds since the start of 1970, so 1000 gives one second past
    /// midnight on the first of January.
    /// </summary>
    public DateTime getCurrentServerDateTime() => DateTime.UnixEpoch.AddMilliseconds(CurrentServerTimeMs());

    /// <summary>
    /// Needs a server time that Pings already knows; while that is null, this throws.
    /// </summary>
    public long CurrentServerTimeMs() => getCurrentServerTime()!.Value;

    /// <summary>
    /// This and LastUpdateTime live as long as the client, so a new one starts with 0 for both.
    /// </summary>
    public long LastOriginTime { get; private set; }
    public long LastUpdateTime { get; private set; }

    public void Set(long lastOriginTime, long lastUpdateTime)
    {
        LastOriginTime = lastOriginTime;
        LastUpdateTime = lastUpdateTime;
    }

    /// <summary>
    /// Requests are defined with the types of their question and answer, events with one type. A
    /// new request or event needs an entry here before send or a listener can look up its command
    /// string.
    /// </summary>
    static NetworkProtocolDefinitionContainer<ServerRequest, ServerEvent> Table()
    {
        var table = new NetworkProtocolDefinitionContainer<ServerRequest, ServerEvent>();
        table.AddCommonErrors();
        table.Define(Ping, typeof(Timestamp), typeof(PingResponse), ["non_blocking"]);
        table.Define(GetPlayer, typeof(GetPlayerRequest), typeof(ExtendedPlayer));
        table.Define(CreatePlayer, typeof(CreatePlayerRequest), typeof(ExtendedPlayer));
        table.Define(GetVar, typeof(StringValue), typeof(StringValue));
        // EndedWriter stores its requests under this command's string, set_var.
        table.Define(SetVar, typeof(SetVar), typeof(Empty), ["offline"]);
        table.Define(Batch, typeof(OfflineRequestBatch), typeof(Empty), ["state_change"]);
        table.Define(Cheat, typeof(CheatCurrencies), typeof(CheatCurrencies), ["state_change"]);
        table.Define(GiveOrders, typeof(Int32Value), typeof(quibDTO.PendingOrders), ["state_change"]);
        table.Define(JoinZone, typeof(JoinZoneEvent), ["event"]);
        table.Define(Kick, typeof(KickEvent), ["event", "no_delay"]);
        return table;
    }

    /// <summary>
    /// Builds the login from the device id and a password made from the session token, as
    /// BareClient does by hand. The extra data and the ignored ids play no part in it.
    /// </summary>
    public sealed class Protocol : SFSProtocol
    {
        public override LoginRequest GetLoginRequest(
            string? sessionToken,
            string deviceID,
            int version,
            JObject? extraData,
            string[]? ignoredSystemIds
        ) =>
            new()
            {
                Version = version,
                PrimaryAuthToken = getPrimaryAuthData(deviceID, CreateAuthPassword(sessionToken, deviceID)),
            };
    }

    public sealed class Errors : ErrorConverter
    {
        /// <summary>
        /// Four of these enums share the name RequestErrorCode, so they need their namespaces to be
        /// told apart.
        /// </summary>
        public override IReadOnlyList<System.Type> Types { get; } =
        [
            typeof(ClientRequestError),
            typeof(Kestro.Networking.Proto.RequestErrorCode),
            typeof(quibDTO.RequestErrorCode),
            typeof(pexaDTO.RequestErrorCode),
            typeof(Kestro.Offline.Proto.RequestErrorCode),
        ];
    }

    /// <summary>Sends without the queue, as pings do.</summary>
    sealed class Direct(TestClient client) : INetworkRequestsSender<ServerRequest>
    {
        /// <summary>
        /// Without a timeout a request gets 0.2 seconds, far less than Patience, so a ping that is
        /// lost is noticed soon. The last two parameters concern a queue and have no effect here.
        /// </summary>
        public void send(
            ServerRequest request,
            IMessage e,
            Action<NetworkEvent>? callback,
            object? data,
            float? timeout,
            bool next,
            bool useTimeoutInQueue
        ) => client.Connection.send(Commands[request].CommandString, e, timeout ?? 0.2f, callback, data);

        public void RemoveCallbacks(Action<NetworkEvent> callback) => client.Connection.RemoveCallbacks(callback);

        public void RemoveCallbacks(object target) => client.Connection.RemoveCallbacks(target);
    }
}

/// <summary>Application events that never come, as if the player never left the game.</summary>
sealed class NoApplicationEvents : IApplicationEventsHolder
{
    /// <summary>
    /// The empty accessors drop the subscribers of this event and the three below, as nothing here
    /// raises them.
    /// </summary>
    public event Action<bool>? OnApplicationFocusEvent
    {
        add { }
        remove { }
    }
    public event Action? OnApplicationPauseEvent
    {
        add { }
        remove { }
    }
    public event Action? OnApplicationResumeEvent
    {
        add { }
        remove { }
    }
    public event Action? OnApplicationQuitEvent
    {
        add { }
        remove { }
    }

    /// <summary>
    /// Null, because there was no resume to count from.
    /// </summary>
    public float? TimeSinceResume() => null;
}
