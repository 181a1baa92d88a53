namespace Pexa.Meta.Network;

/// <summary>Tells the host while the game waits for an answer from a server, so that a run that is faster than real
/// time doesn't time out.</summary>
public sealed class ServerWait(GameHost host, PexaNetworkChain chain, PexaSFSConnection connection)
    : ILateTickable,
        IDisposable
{
    static readonly Type?[] WaitingStates =
    [
        typeof(PexaBalancerNetworkState),
        typeof(ConfigNetworkState),
        typeof(ConnectionNetworkState),
        typeof(PexaLoginNetworkState),
        typeof(JoinZoneNetworkState),
    ];

    IDisposable? _work;

    public bool IsWaiting =>
        (connection.HasOpenRequests && connection.IsConnectionActive())
        || WaitingStates.Contains(chain.GetCurrentStateType());

    public void LateTick()
    {
        if (IsWaiting)
            _work ??= host.BeginOutsideWork();
        else
            Dispose();
    }

    public void Dispose()
    {
        _work?.Dispose();
        _work = null;
    }
}
