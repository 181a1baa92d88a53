/*
 * Builds NetworkEvent objects, so that callers needn't know which error converter is in use. The
 * factory adds its converter to each event, and the extension methods go through Create with a
 * fixed client error code and no message body. Creating an event has a side effect: the
 * NetworkEvent constructor logs denied and canceled requests, but not time-outs.
 */
namespace Kestro.Networking;

public interface INetworkEventFactory
{
    NetworkEvent Create(
        IMessage? extensible,
        int errorCode,
        string? message,
        int requestID,
        object? data,
        NetworkProtocolDefinition? commandDefinition
    );
}

/// <summary>
/// Without a converter, the events give an empty string as the name of their error.
/// </summary>
public sealed class NetworkEventFactory(IErrorConverter? errorConverter) : INetworkEventFactory
{
    public NetworkEvent Create(
        IMessage? extensible,
        int errorCode,
        string? message,
        int requestID,
        object? data,
        NetworkProtocolDefinition? commandDefinition
    ) => new(extensible, errorCode, message, requestID, data, commandDefinition, errorConverter);
}

/// <summary>Creates the results that the client itself gives a request.</summary>
public static class NetworkEventFactoryExtensions
{
    /// <summary>
    /// Keeps the id of the request, unlike the denied and canceled events, which carry -1.
    /// </summary>
    public static NetworkEvent CreateTimeoutEvent(
        this INetworkEventFactory factory,
        int requestID,
        object? data,
        string timeoutSource,
        NetworkProtocolRequestDefinition? requestDef
    ) =>
        factory.Create(
            null,
            (int)ClientRequestError.ClientTimeout,
            $"request timeout. source:{timeoutSource}",
            requestID,
            data,
            requestDef
        );

    public static NetworkEvent CreateDeniedEvent(
        this INetworkEventFactory factory,
        object? data,
        string reason,
        NetworkProtocolRequestDefinition? requestDef
    ) => factory.Create(null, (int)ClientRequestError.ClientRequestDenied, reason, -1, data, requestDef);

    /// <summary>
    /// Since the id is -1, a receiver tells canceled requests apart by their data or definition.
    /// </summary>
    public static NetworkEvent CreateCancelEvent(
        this INetworkEventFactory factory,
        object? data,
        NetworkProtocolRequestDefinition? requestDef,
        string cancelSource
    ) => factory.Create(null, (int)ClientRequestError.ClientCanceled, cancelSource, -1, data, requestDef);
}
