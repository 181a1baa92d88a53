/*
 * Listens to the connection from construction to Dispose, and forwards each network event to the
 * listeners of its command. Adding and removing both translate the event to a command string
 * through the connection's protocol definition, so a listener must be removed with the same event
 * and callback that it was added with.
 */
namespace Pexa.Meta.Network;

/// <summary>Passes the server's events on to the steps of the network chain. They need the events before
/// <see cref="PexaNetworkConnectionProxy"/> has the connection.</summary>
public sealed class NetworkEventsBroadcaster : INetworkEventsBroadcaster<MSP.Event>, IDisposable
{
    readonly NetworkEventListner _listener = new();
    readonly PexaSFSConnection _connection;

    public NetworkEventsBroadcaster(PexaSFSConnection connection)
    {
        _connection = connection;
        connection.OnServerEvent.addAnyListener(OnEvent);
    }

    public void addEventListener(MSP.Event e, Action<NetworkEvent> callback) =>
        _listener.AddEventListener(_connection.ProtocolDefinition[e].CommandString, callback);

    public void removeEventListener(MSP.Event e, Action<NetworkEvent> callback) =>
        _listener.RemoveEventListener(_connection.ProtocolDefinition[e].CommandString, callback);

    public void Dispose()
    {
        _connection.OnServerEvent.removeAnyListener(OnEvent);
        _listener.RemoveAllEventListener();
    }

    void OnEvent(CallEventArgsBase<string> args)
    {
        // Other kinds of content are dropped without notice.
        if (args.Content is NetworkEvent e)
            _listener.CallEvent(e);
    }
}
