/*
 * Maps the type of a finished step to the strategy that picks the next one. Most steps have one
 * fixed successor. The version check is followed by ConfigNetworkTransition, which chooses between
 * the download and the engine services, and joining the zone by JoinZoneTransition. The paths
 * through the player steps meet again in WaitNetworkState, which leads to ActiveNetworkState.
 */
namespace Pexa.Meta.Network;

/// <summary>Defines which step of the network chain follows after each successful step.</summary>
public sealed class NetworkTransitionFactory(ConfigNetworkTransition afterVersionCheck) : ITransitionFactory
{
    /// <summary>
    /// A timeout leads back to the balancer, so a new attempt repeats the whole path. The
    /// strategies are created once and reused in each run.
    /// </summary>
    readonly Dictionary<Type, TransitionStrategy> _after = new()
    {
        [typeof(TimeoutNetworkState)] = To<PexaBalancerNetworkState>(),
        [typeof(PexaBalancerNetworkState)] = To<CheckOnNewVersionState>(),
        [typeof(CheckOnNewVersionState)] = afterVersionCheck,
        [typeof(ConfigNetworkState)] = To<EngineServicesInitializationState>(),
        [typeof(EngineServicesInitializationState)] = To<GamingServiceNetworkState>(),
        [typeof(GamingServiceNetworkState)] = To<ConnectionNetworkState>(),
        [typeof(ConnectionNetworkState)] = To<PexaLoginNetworkState>(),
        [typeof(PexaLoginNetworkState)] = To<JoinZoneNetworkState>(),
        [typeof(JoinZoneNetworkState)] = new JoinZoneTransition(),
        [typeof(GetPlayerNetworkState)] = To<UseCurrentOrChoosePlayerNetworkState>(),
        [typeof(CreatePlayerNetworkState)] = To<WaitNetworkState>(),
        [typeof(CreateCheaterPlayerNetworkState)] = To<WaitNetworkState>(),
        [typeof(UseCurrentOrChoosePlayerNetworkState)] = To<WaitNetworkState>(),
        [typeof(WaitNetworkState)] = To<ActiveNetworkState>(),
    };

    /// <summary>
    /// Looks up the exact type, so a subclass needs its own entry. Returns null for a type without
    /// one, such as ActiveNetworkState.
    /// </summary>
    public TransitionStrategy? CreateTransitionOfType(Type stateType) => _after.GetValueOrDefault(stateType);

    static SimpleTransitionStrategy<TState> To<TState>()
        where TState : NetworkStateBase => new();
}
