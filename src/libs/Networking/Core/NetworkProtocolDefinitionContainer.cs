/*
 * Stores the definitions of requests and events and finds them by typed object or by command text.
 * The interfaces without type parameters serve code that only has the text, while the generic ones
 * add lookups by TRequest or TEvent. Typed lookups pass through the two indexers, text lookups
 * through Find, and both throw for an unknown command. AddCommonErrors has to run before Define,
 * because each request copies the common errors when it is defined.
 */
namespace Kestro.Networking;

public interface INetworkRequestsDefinitionContainer
{
    NetworkProtocolRequestDefinition GetRequestDefinition(string cmd);
    bool IsRequestDefined(string cmd);
}

public interface INetworkEventsDefinitionContainer
{
    NetworkProtocolEventDefinition GetEventDefinition(string cmd);
    bool IsEventDefined(string cmd);
}

public interface INetworkProtocolDefinitionContainer
    : INetworkRequestsDefinitionContainer,
        INetworkEventsDefinitionContainer
{
    bool IsDefined(string cmd);
}

public interface INetworkRequestsDefinitionContainer<TRequest> : INetworkRequestsDefinitionContainer
    where TRequest : ServerRequest
{
    NetworkProtocolRequestDefinition<TRequest> this[TRequest request] { get; }
    Type GetResponseType(TRequest request);
    bool IsOffline(TRequest request);
    bool IsBlocking(TRequest request);
    string[] GetPossibleErrors(TRequest request);
    void AlarmIncorrectType<T>(TRequest request);
}

public interface INetworkEventsDefinitionContainer<TEvent> : INetworkEventsDefinitionContainer
    where TEvent : ServerEvent
{
    NetworkProtocolEventDefinition<TEvent> this[TEvent e] { get; }
    Type GetResponseType(TEvent e);
    void AlarmIncorrectType<T>(TEvent e);
}

public interface INetworkProtocolDefinitionContainer<TRequest, TEvent>
    : INetworkProtocolDefinitionContainer,
        INetworkRequestsDefinitionContainer<TRequest>,
        INetworkEventsDefinitionContainer<TEvent>
    where TRequest : ServerRequest
    where TEvent : ServerEvent
{
    bool IsCommonError(string error);
}

/// <summary>Definitions of all commands. They are added at the start of the program and never change. In the protocol,
/// a command has its name in lower case.</summary>
public class NetworkProtocolDefinitionContainer<TRequest, TEvent>
    : INetworkProtocolDefinitionContainer<TRequest, TEvent>
    where TRequest : ServerRequest
    where TEvent : ServerEvent
{
    /// <summary>
    /// Keys keep the case of the request's Name, while the protocol uses lower case. Ignoring case
    /// lets "login" find the entry stored under "Login".
    /// </summary>
    readonly Dictionary<string, NetworkProtocolRequestDefinition<TRequest>> _requests = new(
        StringComparer.OrdinalIgnoreCase
    );
    /// <summary>
    /// Kept apart from the requests, so an event and a request may share a name.
    /// </summary>
    readonly Dictionary<string, NetworkProtocolEventDefinition<TEvent>> _events = new(StringComparer.OrdinalIgnoreCase);
    protected readonly List<string> commonErrors = [];

    /// <summary>Adds errors that are possible for every request that is defined afterwards.</summary>
    public virtual void AddCommonErrors() =>
        commonErrors.AddRange([nameof(ClientRequestError.ClientTimeout), nameof(ClientRequestError.ClientCanceled)]);

    /// <summary>
    /// Own errors come first, then the common ones: with one own error after a single
    /// AddCommonErrors call, PossibleErrors has three entries. Defining a name twice throws, even
    /// if only the case differs.
    /// </summary>
    public void Define(
        TRequest request,
        Type sendType,
        Type responseType,
        string[]? tags = null,
        string[]? possibleErrors = null
    ) =>
        _requests.Add(
            request.Name,
            new(request, responseType, sendType, tags, [.. possibleErrors ?? [], .. commonErrors])
        );

    public void Define(TEvent e, Type responseType, string[]? tags = null) =>
        _events.Add(e.Name, new(e, responseType, tags));

    /// <summary>
    /// The typed getters below read through this indexer, so overriding it changes their results
    /// too.
    /// </summary>
    public virtual NetworkProtocolRequestDefinition<TRequest> this[TRequest request] => _requests[request.Name];
    public virtual NetworkProtocolEventDefinition<TEvent> this[TEvent e] => _events[e.Name];

    /// <summary>
    /// The null-forgiving operator holds because Define takes a non-nullable response type.
    /// </summary>
    public virtual Type GetResponseType(TRequest request) => this[request].ResponseType!;

    public virtual Type GetResponseType(TEvent e) => this[e].ResponseType!;

    public Type GetSendType(TRequest request) => this[request].SendType!;

    public virtual bool IsOffline(TRequest request) => this[request].isOffline;

    public virtual bool IsBlocking(TRequest request) => this[request].isBlocking;

    public bool isStateChanger(TRequest request) => this[request].isStateChanger;

    public virtual string[] GetPossibleErrors(TRequest request) => this[request].PossibleErrors;

    /// <summary>
    /// The definition's method does nothing, but the lookup before it still throws if the request
    /// was never defined.
    /// </summary>
    public virtual void AlarmIncorrectType<T>(TRequest request) => this[request].AlarmIncorrectType<T>();

    public virtual void AlarmIncorrectType<T>(TEvent e) => this[e].AlarmIncorrectType<T>();

    /// <summary>
    /// Accepts only the lower-case form: for a request named "Login", "login" is found and "Login"
    /// throws.
    /// </summary>
    public virtual NetworkProtocolRequestDefinition GetRequestDefinition(string cmd) => Find(_requests, cmd);

    public virtual NetworkProtocolEventDefinition GetEventDefinition(string cmd) => Find(_events, cmd);

    /// <summary>
    /// Ignores case, unlike GetRequestDefinition, so here both "login" and "Login" give true.
    /// </summary>
    public virtual bool IsRequestDefined(string cmd) => _requests.ContainsKey(cmd);

    public virtual bool IsEventDefined(string cmd) => _events.ContainsKey(cmd);

    public virtual bool IsDefined(string cmd) => IsEventDefined(cmd) || IsRequestDefined(cmd);

    /// <summary>
    /// Looks at the shared list only, not at the errors of a particular request. The list is empty
    /// until AddCommonErrors has run.
    /// </summary>
    public virtual bool IsCommonError(string error) =>
        commonErrors.Contains(error, StringComparer.InvariantCultureIgnoreCase);

    /// <summary>Finds a definition by its name in the protocol; the case must match.</summary>
    static T Find<T>(Dictionary<string, T> all, string cmd)
        where T : NetworkProtocolDefinition =>
        all.TryGetValue(cmd, out var found) && found.CommandString == cmd
            ? found
            : throw new KeyNotFoundException($"{cmd} request wasn't found");
}
