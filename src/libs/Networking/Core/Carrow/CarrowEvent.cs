/*
 * Defines what a connection's threads can tell the main thread, and the consumer interface that
 * receives it. Events without content use the base class with just a type, while logs, exceptions
 * and packets have subclasses that carry their data. CarrowEventQueue limits itself by Bytes and
 * EndsConnection, and CarrowClient uses Connection and ChangesConnection to decide what is still
 * delivered after a reconnect.
 */
namespace Carrow;

public enum CarrowEventType
{
    Log,
    Connect,
    ConnectFail,
    Disconnect,
    Packet,
    Exception,
}

public enum CarrowLogLevel
{
    DEBUG,
    INFO,
    WARN,
    ERROR,
}

/// <summary>Event that the threads of a connection report to the main thread.</summary>
public class CarrowEvent(CarrowEventType type)
{
    public CarrowEventType Type { get; } = type;

    /// <summary>Number of the connection that has raised the event.</summary>
    internal int Connection { get; init; }

    /// <summary>Approximate size of the event in memory.</summary>
    internal virtual int Bytes => 0;
    internal bool EndsConnection => Type is CarrowEventType.ConnectFail or CarrowEventType.Disconnect;
    /// <summary>
    /// If the consumer reconnects while events are being processed, the remaining packets and logs
    /// of the previous connection are still delivered, but events of this kind are dropped.
    /// </summary>
    internal bool ChangesConnection => EndsConnection || Type == CarrowEventType.Connect;
}

public sealed class CarrowEventLog(CarrowLogLevel level, string message) : CarrowEvent(CarrowEventType.Log)
{
    public CarrowLogLevel Level { get; } = level;
    public string Message { get; } = message;

    public override string ToString() => $"[{Level}] {Message}";
}

public sealed class CarrowEventException(Exception exception) : CarrowEvent(CarrowEventType.Exception)
{
    public Exception Exception { get; } = exception;

    public override string ToString() => Exception.ToString();
}

public sealed class CarrowEventServerPacket(ServerToClient packet) : CarrowEvent(CarrowEventType.Packet)
{
    public ServerToClient Packet { get; } = packet;
    /// <summary>
    /// Computed once, because the queue adds it on entry and subtracts it on removal; both numbers
    /// must be equal or its total would drift.
    /// </summary>
    internal override int Bytes { get; } = packet.CalculateSize();

    public override string ToString() => $"Packet[id={Packet.Id}] cmd=[{Packet.Cmd}]";
}

public interface CarrowEventConsumer
{
    void OnPacket(ServerToClient packet);
    void OnConnect();
    void OnConnectFail();
    void OnDisconnect();
    void OnLogMessage(CarrowLogLevel level, string message);
    void OnLogException(Exception exception);
}
