namespace Kestro.Networking;

/// <summary>How a command travels: its name on the wire, the type of what comes back, and its tags.</summary>
public class NetworkProtocolDefinition(string command, Type? responseType, string[]? tags)
{
    public string CommandString { get; } = command;
    public Type? ResponseType { get; } = responseType;
    public string[] Tags { get; } = tags ?? [];

    public bool isUDP => ContainsTag("udp");

    /// <summary>Arrives at once, also in the dark pocket.</summary>
    public bool isNoDelay => ContainsTag("no_delay");

    public bool ContainsTag(string tag) => Tags.AsSpan().Contains(tag);

    /// <summary>Listeners say here which type they expect: a place for a breakpoint. What arrives is checked when it is
    /// read.</summary>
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

    /// <summary>Names of the errors that whoever sends the request is prepared for.</summary>
    public string[] PossibleErrors { get; } = possibleErrors ?? [];

    /// <summary>Applied by the client first and replayed by the server.</summary>
    public bool isOffline => ContainsTag("offline");
    public bool isStateChanger => ContainsTag("state_change");

    /// <summary>Only goes out while the server is known to answer.</summary>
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
