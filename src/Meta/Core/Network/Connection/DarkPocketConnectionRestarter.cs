namespace Pexa.Meta.Network;

/// <summary>Prevents that a connection is established during a match. If the network chain is still running when a
/// match begins or ends, it is started again; during a match it waits.</summary>
public sealed class DarkPocketConnectionRestarter(
    IConnectionRestarter restarter,
    INetworkConnectionState connection,
    IDarkPocketState darkPocket
) : IInitializable, IDisposable
{
    bool CanRemain => connection.GetCurrentStateType() is not { } state || state == typeof(ActiveNetworkState);

    public void Initialize()
    {
        darkPocket.Entered += OnEntered;
        darkPocket.Exited += OnExited;
    }

    public void Dispose()
    {
        darkPocket.Entered -= OnEntered;
        darkPocket.Exited -= OnExited;
    }

    void OnEntered()
    {
        if (!CanRemain)
            restarter.RestartConnection("Enter dark pocket: can't remain connection", true);
    }

    void OnExited()
    {
        if (!CanRemain)
            restarter.RestartConnection("Exit dark pocket", false);
    }
}
