/*
 * Queues analytics events on the device and delivers them in batches. AddLoggerEvent passes an
 * event to the base class, which keeps the queue, while AddGeneralData lets subscribers add
 * fields. After Initialize, the connection's events start and stop a timer that calls SendQueue.
 * OnAnswer then decides whether a batch is removed, sent again or left for a later round. All of
 * them share the base class's _eventsData, and changes that write its file go through Save.
 */
using System.Reactive.Subjects;
using Carrow;
using Kestro.Libs.IO;
using Kestro.Logs;
using Newtonsoft.Json.Linq;
using LogRequest = pexaDTO.LogRequest;

namespace Pexa.Meta.Platform.Analytics;

/// <summary>Sends the queue of analytics events while there is a connection. An event stays in the queue until the
/// server has confirmed it, so it may be sent twice.</summary>
public sealed class EventLogger(
    IAnalyticsDataSaver saver,
    BaseEventLogger.LoggerData loggerData,
    INetworkConnectionState connection,
    INetworkRequestsSender<MSP.Request> sender,
    EventThinner thinner,
    PexaNetworkChainObserver chain
) : BaseEventLogger(saver, loggerData, EVENT_LOG_ITEMS_LIMIT), IEventLogger, IInitializable
{
    const int EVENT_LOG_ITEMS_LIMIT = 1000;
    const int MAX_EVENT_PACKET_SIZE_IN_UTF8 = 32_000;
    const float SendSeconds = 10;
    /// <summary>
    /// The integer division gives the number of events of the greatest allowed length per request:
    /// a packet size of 320,000 would give 10. It must stay at least 1, because Chunk throws on a
    /// size of 0.
    /// </summary>
    static readonly int MaxEventsInLogRequest = new CarrowConfig().MaxPacketSize / MAX_EVENT_PACKET_SIZE_IN_UTF8;

    readonly Subject<JObject> _building = new();
    readonly SerialDisposable _timer = new();
    IDisposable? _players;
    bool _isDisposed;

    public IObservable<JObject> OnBuildAnalyticsLog => _building;

    public void Initialize()
    {
        connection.OnNetworkEstablished += StartSending;
        connection.OnNetworkCutoff += StopSending;
        _players = chain.PlayerReceived.Subscribe(CountOnFromServer);
    }

    /// <summary>
    /// A JObject is copied first, so that the fields added later don't appear in the caller's
    /// object. Events that arrive after Dispose are dropped with a warning.
    /// </summary>
    public void AddLoggerEvent(string etype, object eventData)
    {
        if (_isDisposed)
            Log.Warning($"[EventLogger] EventLogger is disposed, etype: {etype}");
        else
            AddEvent(etype, eventData is JObject data ? new JObject(data) : JObject.FromObject(eventData));
    }

    public override void AddEvent(string etype, JObject eventData) => Save(() => base.AddEvent(etype, eventData));

    public override void Dispose()
    {
        base.Dispose();
        connection.OnNetworkEstablished -= StartSending;
        connection.OnNetworkCutoff -= StopSending;
        _players?.Dispose();
        _building.OnCompleted();
        _timer.Dispose();
        _isDisposed = true;
    }

    protected override bool ShouldBeLogged(string etype) => thinner.CanBeLogged(etype);

    /// <summary>
    /// A failing subscriber, for example one that adds a field name twice, must not break the code
    /// that logs the event. The exception stops here, and the event carries its message in "err".
    /// </summary>
    protected override void AddGeneralData(JObject data)
    {
        try
        {
            base.AddGeneralData(data);
            _building.OnNext(data);
        }
        catch (Exception error)
        {
            Log.Exception(error);
            data["err"] = error.Message;
        }
    }

    /// <summary>Changes the queue and its file. If the file can't be written, for example because the disk is full, the
    /// game goes on: the events wait in memory, and the next change that can be saved writes them all.</summary>
    void Save(Action change)
    {
        try
        {
            change();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Marks that memory is ahead of the file. Only file errors are caught here; others
            // still reach the caller.
            _isFileBehind = true;
            Log.Once(LogLevel.Error, $"[EventLogger] The queue of events can't be saved: {SaveSpace.ReasonOf(error)}");
        }
    }

    /// <summary>
    /// The counter only moves up, because going back would repeat numbers. With a local 40, a
    /// server value of 75 gives 75, but 20 changes nothing. Missing log data counts as 0.
    /// </summary>
    void CountOnFromServer(pexaDTO.ExtendedPlayer player)
    {
        var lastId = player.PrimaryPlayer?.LogData?.ClientLogId ?? 0;
        if (lastId <= _eventsData.eventId)
            return;
        _eventsData.eventId = lastId;
        Log.Info($"[EventLogger] Player client log id = {lastId}");
    }

    void StartSending()
    {
        // Assigning to the SerialDisposable stops the previous timer, so repeated connections
        // never leave two running.
        _timer.Disposable = Streams.Every(SendSeconds, unscaled: true).Subscribe(_ => SendQueue());
        SendQueue();
    }

    void StopSending(string reason) => _timer.Disposable = null;

    void SendQueue()
    {
        // Events that can't be sent are removed first, so that they don't take up places in the
        // batches. ToArray completes the batches before sending, because an answer may remove
        // events from the list during the loop.
        _eventsData.Events.RemoveAll(queued => !CanBeSent(queued));
        foreach (var batch in _eventsData.Events.Chunk(MaxEventsInLogRequest).ToArray())
            Send(batch, isResend: false);
    }

    bool CanBeSent(LoggerData.Event queued)
    {
        // The type is checked again because the event may have been queued before the player's log
        // level was known.
        if (!ShouldBeLogged(queued.Etype))
            return false;
        if (queued.Text.Length <= MAX_EVENT_PACKET_SIZE_IN_UTF8)
            return true;
        Log.Error(
            $"[EventLogger] Analytics event [{queued.Etype}] can not be sent because its message is too big: {queued.Text}"
        );
        return false;
    }

    void Send(LoggerData.Event[] batch, bool isResend)
    {
        var request = new LogRequest { Events = { batch.Select(queued => queued.Text) } };
        sender.send(
            MSP.Request.LOG,
            request,
            answer => OnAnswer(answer, batch),
            request,
            next: isResend,
            useTimeoutInQueue: false
        );
    }

    /// <summary>
    /// A cancelled request leaves its events queued for a later round, and so does an unexpected
    /// error, which is also logged. A timeout sends the same batch again at once.
    /// </summary>
    void OnAnswer(NetworkEvent answer, LoggerData.Event[] batch)
    {
        // These errors are marked as handled, because otherwise the player would see an error message.
        answer.HandleErrors(
            ClientRequestError.ClientCanceled,
            ClientRequestError.ClientTimeout,
            Kestro.Networking.Proto.RequestErrorCode.ServerOverload
        );

        // After the logger is disposed, the file may already belong to the next session.
        if (_isDisposed || answer.isClientCancel)
            return;
        if (answer.isClientTimeout)
            Send(batch, isResend: true);
        else if (answer.HandleErrors(quibDTO.RequestErrorCode.InvalidLogEvent) || answer.success)
        {
            // A batch refused with InvalidLogEvent is removed like a confirmed one, because it
            // would otherwise stay in the queue and be sent again each round.
            foreach (var sent in batch)
                RemoveEvent(sent.Id);
            Save(SaveAll);
        }
        else
            Log.Error("[EventLogger] Unexpected error during sending events");
    }
}
