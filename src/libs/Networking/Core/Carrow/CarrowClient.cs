namespace Carrow;

/// <summary>Connection to the meta server for the main thread. It sends envelopes and passes on events once a frame.
/// The main thread never waits for the network.</summary>
public sealed class CarrowClient(CarrowConfig config)
{
    readonly int _threadId = Environment.CurrentManagedThreadId;
    readonly CarrowConfig _config = config ?? throw new ArgumentNullException(nameof(config));
    readonly CarrowEventQueue _eventQueue = new(config.MaxEventQueueSize);
    readonly List<CarrowEvent> _queueProcessTmpList = [],
        _queueCleanupTmpList = [];
    readonly Lock _lockObject = new();
    volatile CarrowTasks? _tasks;
    volatile bool _connected;
    int _connection;

    public CarrowConfig Config => _config;
    public bool IsConnected => _connected;

    public void Connect()
    {
        CheckThread();
        if (_tasks != null)
            throw new InvalidOperationException("Tasks is still alive");
        _connection++;
        _queueCleanupTmpList.Clear();
        _eventQueue.Collect(_queueCleanupTmpList);
        foreach (var old in _queueCleanupTmpList)
            _eventQueue.Add(
                new CarrowEventLog(CarrowLogLevel.DEBUG, $"Discard event: {old}") { Connection = _connection }
            );
        _queueCleanupTmpList.Clear();
        _tasks = new CarrowTasks(_config, _eventQueue, _connection);
    }

    public void Disconnect() => Cancel();

    public void Reconnect()
    {
        Cancel();
        Connect();
    }

    public void Cancel()
    {
        CheckThread();
        lock (_lockObject)
        {
            _tasks?.Dispose();
            _tasks = null;
            _connected = false;
        }
    }

    /// <summary>Sends an envelope. It can be called on any thread, and as soon as <see cref="Connect"/> was
    /// called.</summary>
    public void Write(ClientToServer packet)
    {
        lock (_lockObject)
            (_tasks ?? throw new InvalidOperationException("Connection is not established")).Write(packet);
    }

    public void UpdateCompressionThreshold(int threshold)
    {
        if (_tasks is { } tasks)
            tasks.CompressionThreshold = threshold;
    }

    /// <summary>Passes on all events since the last call, in order. The consumer may connect and disconnect meanwhile;
    /// the end of an earlier connection never affects a newer one. If the consumer throws, the next call continues
    /// after that event.</summary>
    public void ProcessEvents(CarrowEventConsumer consumer)
    {
        CheckThread();
        _eventQueue.Collect(_queueProcessTmpList);
        var currentConnection = _connection;
        var done = 0;
        try
        {
            while (done < _queueProcessTmpList.Count)
            {
                var carrowEvent = _queueProcessTmpList[done++];
                if (
                    carrowEvent.Connection == _connection
                    || (carrowEvent.Connection == currentConnection && !carrowEvent.ChangesConnection)
                )
                    Deliver(carrowEvent, consumer);
            }
        }
        finally
        {
            _queueProcessTmpList.RemoveRange(0, done);
        }
    }

    void Deliver(CarrowEvent carrowEvent, CarrowEventConsumer consumer)
    {
        switch (carrowEvent)
        {
            case CarrowEventLog log:
                consumer.OnLogMessage(log.Level, log.Message);
                break;
            case CarrowEventServerPacket packet:
                consumer.OnPacket(packet.Packet);
                break;
            case CarrowEventException error:
                consumer.OnLogException(error.Exception);
                break;
            // The consumer may have disconnected since the socket was opened. It couldn't answer then.
            case { Type: CarrowEventType.Connect } when _tasks != null:
                consumer.OnConnect();
                _connected = _tasks != null;
                break;
            case { Type: CarrowEventType.ConnectFail }:
                Cancel();
                consumer.OnConnectFail();
                break;
            case { Type: CarrowEventType.Disconnect }:
                Cancel();
                consumer.OnDisconnect();
                break;
        }
    }

    void CheckThread()
    {
        if (Environment.CurrentManagedThreadId != _threadId)
            throw new InvalidOperationException("Operation allowed in main thread only");
    }
}
