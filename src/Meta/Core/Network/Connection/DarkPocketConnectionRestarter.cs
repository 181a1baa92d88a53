namespace Pexa.Meta.Network;

/// <summary>No connection is made during a match: one that is half made waits, and begins again when the match is over.</summary>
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
