/*
 * Runs a single connection attempt from the constructor to the closed socket; a reconnect needs a
 * new instance. The reader thread connects, starts the writer and posts decoded packets to the
 * event queue, while Write hands envelopes to the writer through a bounded collection. Dispose
 * cancels the token, which closes the socket and so interrupts both threads. Whichever thread
 * fails, the reader alone posts the final ConnectFail or Disconnect.
 */
using System.Collections.Concurrent;
using System.Net.Sockets;

namespace Carrow;

/// <summary>One connection with two threads: the first connects and reads, the second writes. Closing the socket ends
/// both, and the reading thread reports the end.</summary>
sealed class CarrowTasks : IDisposable
{
    readonly CarrowConfig _config;
    readonly CarrowEventQueue _eventQueue;
    /// <summary>
    /// Stamped on each event, so that CarrowClient can tell a late Disconnect of this connection
    /// from one of its successor.
    /// </summary>
    readonly int _connection;

    /// <summary>Envelopes to send. It is never disposed, because the main thread adds envelopes until it learns that
    /// the connection is lost.</summary>
    readonly BlockingCollection<ClientToServer> _outPackets;
    readonly CancellationTokenSource _cancellationTokenSource = new();
    readonly CancellationToken _cancelled;
    readonly TcpClient _tcpClient = new() { NoDelay = true };
    /// <summary>
    /// Volatile because it is set from outside while the writer thread reads it anew for each
    /// envelope.
    /// </summary>
    volatile int _compressionThreshold;
    /// <summary>
    /// A plain field is enough because CarrowClient calls Write and Dispose under the same lock.
    /// </summary>
    bool _disposed;

    public CarrowTasks(CarrowConfig config, CarrowEventQueue eventQueue, int connection)
    {
        _config = config;
        _eventQueue = eventQueue;
        _connection = connection;
        _compressionThreshold = config.InitialCompressionThreshold;
        _outPackets = new(config.MaxOutputPacketQueueSize);
        // Kept separately because the source is disposed in Dispose, after which its Token
        // property would throw. This copy still reports the cancellation to the threads.
        _cancelled = _cancellationTokenSource.Token;
        // Blocking socket calls don't watch the token; closing the socket is what interrupts them.
        _cancelled.Register(_tcpClient.Close);
        // Must stay last, since the new thread uses the fields set above.
        Run(Reader, "Carrow reader");
    }

    /// <summary>Size in bytes from which envelopes are compressed. Values below 1 are ignored.</summary>
    public int CompressionThreshold
    {
        get => _compressionThreshold;
        set
        {
            if (value < 1)
                return;
            _compressionThreshold = value;
            PostLog(CarrowLogLevel.DEBUG, $"CompressionThreshold = {value}");
        }
    }

    public void Write(ClientToServer packet)
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        // TryAdd returns at once when the collection is full, so the caller isn't blocked. With a
        // limit of 1000, an envelope is refused while 1000 are still waiting.
        if (!_outPackets.TryAdd(packet))
            throw new InvalidOperationException("Output packet queue is full");
    }

    /// <summary>Closes the socket. The threads end by themselves afterwards.</summary>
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
        // DoConnect has already posted ConnectFail, so a Disconnect must not follow.
        if (!DoConnect())
            return;
        try
        {
            PostLog(CarrowLogLevel.DEBUG, "Reader task is started");
            // Started only now because GetStream needs a connected socket.
            Run(Writer, "Carrow writer");
            using var stream = _tcpClient.GetStream();
            var decoder = new PacketDecoder(
                _config.PacketDecoderInitialBufferCapacity,
                _config.CopyBufferSize,
                _config.MaxInputPacketSize
            );
            // A full event queue makes Post throw, which ends the connection instead of silently
            // losing a packet.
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
            // Post can't fail here even if the queue is full, because it accepts events that end a
            // connection.
            Post(CarrowEventType.Disconnect);
            TryLog(CarrowLogLevel.DEBUG, "Reader task terminated");
        }
    }

    bool DoConnect()
    {
        try
        {
            PostLog(CarrowLogLevel.INFO, $"Connecting to {_config.Host}:{_config.Port}");
            _tcpClient.Connect(_config.Host, _config.Port);
            // Unlike the end of a connection, this event can be refused by a full queue. The catch
            // block then closes the socket and reports ConnectFail.
            Post(CarrowEventType.Connect);
            return true;
        }
        catch (Exception error)
        {
            if (error is SocketException socket)
                TryLog(CarrowLogLevel.ERROR, $"Connection failed: {socket.SocketErrorCode}");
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
            PostLog(CarrowLogLevel.DEBUG, "Writer task is started");
            using var stream = _tcpClient.GetStream();
            var encoder = new PacketEncoder(_config.MaxPacketSize, _config.PacketEncoderInitialBufferCapacity);
            // Take waits for the next envelope and is woken by the token, not by a closed socket.
            // After the reader fails, an idle writer therefore ends once the client handles
            // Disconnect and disposes this object.
            while (true)
                encoder.Write(_outPackets.Take(_cancelled), stream, _compressionThreshold);
        }
        catch (Exception error)
        {
            Report(error, "Writer");
        }
        finally
        {
            // Makes the reader's blocked read fail, so that the reader reports the end.
            _tcpClient.Close();
            TryLog(CarrowLogLevel.DEBUG, "Writer task terminated");
        }
    }

    /// <summary>Reports an exception of a thread, unless the connection was closed on purpose, which interrupts the
    /// threads.</summary>
    void Report(Exception error, string task)
    {
        // Tested first, because closing the socket on purpose raises the same exceptions as a lost
        // connection.
        if (_cancelled.IsCancellationRequested)
            TryLog(CarrowLogLevel.DEBUG, $"{task} task was cancelled");
        else if (error is IOException or ObjectDisposedException)
            TryLog(
                CarrowLogLevel.WARN,
                $"{task} task was aborted by {error.GetType().Name} : {error.Message}; StackTrace: {error.StackTrace}"
            );
        else
            TryPost(new CarrowEventException(error) { Connection = _connection });
    }

    void Post(CarrowEvent carrowEvent) => _eventQueue.Add(carrowEvent);

    void Post(CarrowEventType type) => Post(new CarrowEvent(type) { Connection = _connection });

    void PostLog(CarrowLogLevel level, string message) =>
        Post(new CarrowEventLog(level, message) { Connection = _connection });

    /// <summary>
    /// For catch and finally blocks: an exception leaving them would be unhandled on the thread and
    /// bring down the process. PostLog lets a full queue throw instead.
    /// </summary>
    void TryLog(CarrowLogLevel level, string message) =>
        TryPost(new CarrowEventLog(level, message) { Connection = _connection });

    /// <summary>Adds an event if the queue isn't full. A thread that is about to end must still be able to
    /// finish.</summary>
    void TryPost(CarrowEvent carrowEvent)
    {
        try
        {
            Post(carrowEvent);
        }
        catch (InvalidOperationException)
        {
            Log.Warning($"The event queue of the connection is full. Lost: {carrowEvent}");
        }
    }
}
