namespace Kestro.Networking;

/// <summary>Defines a command: its name in the protocol, the type of its answer, and its tags.</summary>
public class NetworkProtocolDefinition(string command, Type? responseType, string[]? tags)
{
    public string CommandString { get; } = command;
    public Type? ResponseType { get; } = responseType;
    public string[] Tags { get; } = tags ?? [];

    public bool isUDP => ContainsTag("udp");

    /// <summary>Whether the event is also raised at once in the dark pocket.</summary>
    public bool isNoDelay => ContainsTag("no_delay");

    public bool ContainsTag(string tag) => Tags.AsSpan().Contains(tag);

    /// <summary>Does nothing. Listeners state here which type they expect, which helps in debugging; the type is
    /// checked when a message is parsed.</summary>
    public void AlarmIncorrectType<T>() { }
}

public class NetworkProtocolEventDefinition(string command, Type? responseType, string[]? tags)
    : NetworkProtocolDefinition(command, responseType, tags);

public sealed class NetworkProtocolEventDefinition<TEvent>(TEvent e, Type responseType, string[]? tags)
    : NetworkProtocolEventDefinition(e.Name.ToLowerInvariant(), responseType, tags)
    where TEvent : ServerEvent
{
    public TEvent Event { get; } = e;
}

public class NetworkProtocolRequestDefinition(
    string command,
    Type? responseType,
    Type? sendType,
    string[]? tags,
    string[]? possibleErrors
) : NetworkProtocolDefinition(command, responseType, tags)
{
    public Type? SendType { get; } = sendType;

    /// <summary>Names of the errors that senders of this request must expect.</summary>
    public string[] PossibleErrors { get; } = possibleErrors ?? [];

    /// <summary>Whether the client applies the request first and the server repeats it later.</summary>
    public bool isOffline => ContainsTag("offline");
    public bool isStateChanger => ContainsTag("state_change");

    /// <summary>Whether the request is only sent while the server responds to pings.</summary>
    public bool isBlocking => !ContainsTag("non_blocking") && !isOffline;
}

public sealed class NetworkProtocolRequestDefinition<TRequest>(
    TRequest request,
    Type responseType,
    Type sendType,
    string[]? tags,
    string[]? possibleErrors
) : NetworkProtocolRequestDefinition(request.Name.ToLowerInvariant(), responseType, sendType, tags, possibleErrors)
    where TRequest : ServerRequest
{
    public TRequest Request { get; } = request;
}
