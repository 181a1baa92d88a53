/*
 * Turns the type of a network state into an object. CreateStateOfType lets Create build it, by
 * hand for two types and through a child container for the others, and then gives the connection's
 * event listener to those that are TCP states.
 */
using System.Reactive;
using System.Reactive.Linq;

namespace Pexa.Meta.Installers;

/// <summary>Creates the steps of the network chain. They use the connection directly, because the proxy only has it
/// after the last step.</summary>
sealed class NetworkStateFactory(
    Container session,
    PexaSFSConnection connection,
    IAppSettings<NetworkSettings.Config> config
) : INetworkStateFactory
{
    /// <summary>
    /// Opened on first use and then kept, so that the steps share one broadcaster and one sender.
    /// </summary>
    Container Steps => field ??= session.Open("Chain", Bind);

    public NetworkStateBase CreateStateOfType(Type type)
    {
        var state = Create(type);
        (state as TCPNetworkState)?.SetEventListener(connection.OnConnectionEvent);
        return state;
    }

    NetworkStateBase Create(Type type)
    {
        // The timeout is divided by 1000 and its fraction dropped: 1500 becomes 1, and 900 becomes
        // 0.
        if (type == typeof(ConnectionNetworkState))
            return new ConnectionNetworkState(connection.Connect, (int)(config.Settings.ConnectTimeout / 1000));
        if (type == typeof(WaitNetworkState))
            return new WaitNetworkState(Observable.Return(Unit.Default));
        return (NetworkStateBase)Steps.Make(type);
    }

    static void Bind(Container steps)
    {
        steps.Single<NetworkEventsBroadcaster>();
        steps.Single<NetworkRequestSender>().Without(typeof(IDisposable));
    }
}
