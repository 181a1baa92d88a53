/*
 * Finds a state for a type in three steps: the game's own function, the common states with their
 * settings, then a constructor without parameters. CreateStateOfType afterwards connects TCP
 * states to the connection, wherever they came from.
 */
namespace Kestro.Networking;

/// <summary>Creates the states of a chain. The game can provide its own; the others are common to all games.</summary>
public sealed class TCPNetworkStateFactory<TRequest, TEvent>(
    INetworkConnection<TRequest, TEvent> connection,
    NetworkSettings.Config config,
    Action<JObject?> sendLogin,
    Action<string, int> connect,
    Func<Type, NetworkStateBase?>? createState,
    IApplicationEventsHolder applicationEventsHolder,
    Func<bool>? canQuitTimeoutState = null
) : INetworkStateFactory
    where TRequest : ServerRequest
    where TEvent : ServerEvent
{
    public NetworkStateBase? CreateStateOfType(Type type)
    {
        var state = CreateState(type);
        // The generic type is tested first because it is also a TCPNetworkState; in the other
        // order its Connection would stay null.
        if (state is TCPNetworkState<TRequest, TEvent> own)
            own.SetConnection(connection);
        else if (state is TCPNetworkState tcp)
            tcp.SetEventListener(connection.OnConnectionEvent);
        return state;
    }

    NetworkStateBase? CreateState(Type type)
    {
        // Asked first, so a game can replace a common state; null means that the default applies.
        if (createState?.Invoke(type) is { } own)
            return own;
        // The state's timer counts seconds, so a setting of 5000 gives 5.
        if (type == typeof(LoginNetworkState))
            return new LoginNetworkState(sendLogin, config.LoginTimeout / 1000);
        if (type == typeof(ConnectionNetworkState))
            return new ConnectionNetworkState(connect, config.ConnectTimeout / 1000);
        if (type == typeof(TimeoutNetworkState))
            return new TimeoutNetworkState(applicationEventsHolder, canQuitTimeoutState);
        // A type such as BalancerNetworkState, whose constructor has parameters, must come from
        // createState, or CreateInstance throws.
        if (Activator.CreateInstance(type) is NetworkStateBase state)
            return state;
        Log.Error($"Error: {type} is not derived from NetworkStateBase");
        return null;
    }
}
