namespace Kestro.Networking;

/// <summary>State of an active session. It lasts until the connection is lost or the chain is stopped.</summary>
public class ActiveNetworkState : TCPNetworkState
{
    protected override void TCPStart(object? data) { }

    /// <summary>Reports a lost connection that the game has noticed first.</summary>
    public void OnConnectionLost() => OnFail("Connection Lost");
}
