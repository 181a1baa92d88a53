namespace Kestro.Networking;

/// <summary>The session stands. It lasts until the connection is lost or the chain is stopped.</summary>
public class ActiveNetworkState : TCPNetworkState
{
    protected override void TCPStart(object? data) { }

    /// <summary>For a game that notices the loss before the connection does.</summary>
    public void OnConnectionLost() => OnFail("Connection Lost");
}
