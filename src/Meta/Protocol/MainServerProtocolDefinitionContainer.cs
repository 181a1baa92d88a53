/*
 * Builds the meta protocol's table of requests and events once, on first use through MSPContainer,
 * whose getters return that same instance under different interfaces. The constructor adds the
 * common errors, then the requests, then the events. Requests defined through the generic Define
 * are also listed in definition order.
 */
using Google.Protobuf;
using Kestro.Networking;

namespace Pexa.Meta.Network;

public interface IAProtocolDefinition : INetworkProtocolDefinitionContainer<MSP.Request, MSP.Event>;

/// <summary>The table of the meta protocol, which client and server share.</summary>
public sealed partial class MainServerProtocolDefinitionContainer
    : NetworkProtocolDefinitionContainer<MSP.Request, MSP.Event>,
        IAProtocolDefinition
{
    public const int COMMON_ERRORS_MIN = 10000;
    /// <summary>
    /// Exclusive bound: 10099 still counts as a common error, 10100 does not.
    /// </summary>
    public const int COMMON_ERRORS_MAX_EXCLUDED = 10100;

    readonly List<NetworkProtocolRequestDefinition<MSP.Request>> _rows = [];

    internal MainServerProtocolDefinitionContainer()
    {
        AddCommonErrors();
        DefineRequests();
        DefineEvents();
    }

    public IReadOnlyList<NetworkProtocolRequestDefinition<MSP.Request>> Requests => _rows;

    public override void AddCommonErrors()
    {
        base.AddCommonErrors();
        foreach (var error in Enum.GetValues<quibDTO.RequestErrorCode>())
            if ((int)error is >= COMMON_ERRORS_MIN and < COMMON_ERRORS_MAX_EXCLUDED)
                commonErrors.Add(error.ToString());
    }

    void Define<TSend, TResponse>(MSP.Request request, string[] tags, string[]? errors = null)
        where TSend : IMessage
        where TResponse : IMessage
    {
        Define(request, typeof(TSend), typeof(TResponse), tags, errors);
        // Reads the definition back through the indexer, so the call above must have registered it
        // first.
        _rows.Add(this[request]);
    }
}

/// <summary>Holds the one table, which is built when it is first wanted.</summary>
public static class MSPContainer
{
    /// <summary>
    /// Threads that race for the first access get the same instance. If the constructor throws,
    /// later accesses rethrow that exception.
    /// </summary>
    static readonly Lazy<MainServerProtocolDefinitionContainer> Table = new(() => new());

    public static MainServerProtocolDefinitionContainer GetProtocolDefinition() => Table.Value;

    public static INetworkRequestsDefinitionContainer<MSP.Request> GetRequestsDefinition() => Table.Value;

    public static INetworkEventsDefinitionContainer<MSP.Event> GetEventsDefinition() => Table.Value;

    public static void ForceInit() => _ = Table.Value;
}
