using Kestro.Logs;

namespace Pexa.Meta.Network;

/// <summary>The steps from the first question to the balancer to an active session.
/// <see cref="NetworkTransitionFactory"/> lists them.</summary>
public sealed class PexaNetworkChain : NetworkChain
{
    readonly ITimeoutManager _timeoutManager;
    readonly IDarkPocketState _darkPocket;

    public PexaNetworkChain(
        PexaSFSConnection connection,
        INetworkStateFactory stateFactory,
        ITransitionFactory transitionFactory,
        ILog networkLog,
        ITimeoutManager timeoutManager,
        IDarkPocketState darkPocket
    )
        : base(connection.Disconnect, stateFactory, transitionFactory, networkLog)
    {
        _timeoutManager = timeoutManager;
        _darkPocket = darkPocket;
        SetStartState<PexaBalancerNetworkState>();
        SetFinalStates(typeof(ActiveNetworkState), typeof(UseCurrentOrChoosePlayerNetworkState));
    }

    public override void StartChain(bool withTimeout = false)
    {
        if (_darkPocket.IsInside)
            Log.Warning("Cannot start network chain while inside dark pocket.");
        else
            base.StartChain(withTimeout);
    }

    protected override ITimeoutManager GetTimeoutStateData() => _timeoutManager;
}

/// <summary>Computes the waiting time between two attempts. Each is longer than the last, up to a limit.</summary>
public sealed class PexaTimeoutManager(IAppSettings<NetworkSettings.Config> config) : ITimeoutManager
{
    float? _last;

    public float GetTimeout()
    {
        var waits = config.Settings.TimeoutParams ?? new TimeoutParamsInfo();
        _last = _last is { } last ? Math.Min(waits.Max / 1000, last * waits.Multiplier) : waits.Min / 1000;
        return _last.Value;
    }
}
