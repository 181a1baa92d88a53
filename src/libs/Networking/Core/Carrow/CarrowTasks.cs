using System.Collections.Concurrent;
using System.Net.Sockets;

namespace Carrow;

/// <summary>One connection: a thread that connects and reads, a thread that writes. Closing the socket ends both; the
/// reader tells of the end.</summary>
sealed class CarrowTasks : IDisposable
{
    readonly CarrowConfig _config;
    readonly CarrowEventQueue _eventQueue;
    readonly int _connection;

    /// <summary>Never disposed: the main thread goes on filling it until it hears that the connection is
    /// lost.</summary>
    readonly BlockingCollection<ClientToServer> _outPackets;
    readonly CancellationTokenSource _cancellationTokenSource = new();
    readonly CancellationToken _cancelled;
    readonly TcpClient _tcpClient = new() { NoDelay = true };
    volatile int _compressionThreshold;
    bool _disposed;

    public CarrowTasks(CarrowConfig config, CarrowEventQueue eventQueue, int connection)
    {
        _config = config;
        _eventQueue = eventQueue;
        _connection = connection;
        _compressionThreshold = config.InitialCompressionThreshold;
        _outPackets = new(config.MaxOutputPacketQueueSize);
        _cancelled = _cancellationTokenSource.Token;
        _cancelled.Register(_tcpClient.Close);
        Run(Reader, "Carrow reader");
    }

    /// <summary>Envelopes of this size or more are compressed. Values below 1 are ignored.</summary>
    public int CompressionThreshold
    {
        get => _compressionThreshold;
        set
        {
            if (value < 1)
                return;
            _compressionThreshold = value;
            Say(CarrowLogLevel.DEBUG, $"CompressionThreshold = {value}");
        }
    }

    public void Write(ClientToServer packet)
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        if (!_outPackets.TryAdd(packet))
            throw new InvalidOperationException("Output packet queue is full");
    }

    /// <summary>The socket is closed when this returns; the threads end by themselves.</summary>
    public void Dispose()
    {
        if (_disposed)
            return;
        Log.Info("Dispose carrow tasks");
        _cancellationTokenSource.Cancel();
        _cancellationTokenSource.Dispose();
        _disposed = true;
    }

    static void Run(ThreadStart body, string name) => new Thread(body) { IsBackground = true, Name = name }.Start();

    void Reader()
    {
        if (!DoConnect())
            return;
        try
        {
            Say(CarrowLogLevel.DEBUG, "Reader task is started");
            Run(Writer, "Carrow writer");
            using var stream = _tcpClient.GetStream();
            var decoder = new PacketDecoder(
                _config.PacketDecoderInitialBufferCapacity,
                _config.CopyBufferSize,
                _config.MaxInputPacketSize
            );
            while (!_cancelled.IsCancellationRequested)
                Post(new CarrowEventServerPacket(decoder.Read(stream)) { Connection = _connection });
        }
        catch (Exception error)
        {
            Report(error, "Reader");
        }
        finally
        {
            _tcpClient.Close();
            Post(CarrowEventType.Disconnect);
            TrySay(CarrowLogLevel.DEBUG, "Reader task terminated");
        }
    }

    bool DoConnect()
    {
        try
        {
            Say(CarrowLogLevel.INFO, $"Connecting to {_config.Host}:{_config.Port}");
            _tcpClient.Connect(_config.Host, _config.Port);
            Post(CarrowEventType.Connect);
            return true;
        }
        catch (Exception error)
        {
            if (error is SocketException socket)
                TrySay(CarrowLogLevel.ERROR, $"Connection failed: {socket.SocketErrorCode}");
            else
                Report(error, "Reader");
            _tcpClient.Close();
            Post(CarrowEventType.ConnectFail);
            return false;
        }
    }

    void Writer()
    {
        try
        {
            Say(CarrowLogLevel.DEBUG, "Writer task is started");
            using var stream = _tcpClient.GetStream();
            var encoder = new PacketEncoder(_config.MaxPacketSize, _config.PacketEncoderInitialBufferCapacity);
            while (true)
                encoder.Write(_outPackets.Take(_cancelled), stream, _compressionThreshold);
        }
        catch (Exception error)
        {
            Report(error, "Writer");
        }
        finally
        {
            _tcpClient.Close();
            TrySay(CarrowLogLevel.DEBUG, "Writer task terminated");
        }
    }

    /// <summary>A connection that we close ourselves breaks off whatever its threads are at: that is no
    /// error.</summary>
    void Report(Exception error, string task)
    {
        if (_cancelled.IsCancellationRequested)
            TrySay(CarrowLogLevel.DEBUG, $"{task} task was cancelled");
        else if (error is IOException or ObjectDisposedException)
            TrySay(
                CarrowLogLevel.WARN,
                $"{task} task was aborted by {error.GetType().Name} : {error.Message}; StackTrace: {error.StackTrace}"
            );
        else
            Try(new CarrowEventException(error) { Connection = _connection });
    }

    void Post(CarrowEvent one) => _eventQueue.Add(one);

    void Post(CarrowEventType type) => Post(new CarrowEvent(type) { Connection = _connection });

    void Say(CarrowLogLevel level, string message) =>
        Post(new CarrowEventLog(level, message) { Connection = _connection });

    void TrySay(CarrowLogLevel level, string message) =>
        Try(new CarrowEventLog(level, message) { Connection = _connection });

    /// <summary>For a thread that is about to end anyway: a full queue must not keep it from its last steps.</summary>
    void Try(CarrowEvent one)
    {
        try
        {
            Post(one);
        }
        catch (InvalidOperationException)
        {
            Log.Warning($"The event queue of the connection is full. Lost: {one}");
        }
    }
}
