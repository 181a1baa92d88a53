namespace Kestro.Networking;

/// <summary>Buffers the server's events while the client is in the dark pocket, and raises them in order afterwards.
/// Some events are raised at once.</summary>
public sealed class DarkPocketBufferedEventListner : NetworkEventListner, IDisposable
{
    readonly INetworkEventsDefinitionContainer _defContainer;
    readonly IDarkPocketState _darkPocketState;
    List<NetworkEvent> _eventBuffer = [];

    public DarkPocketBufferedEventListner(
        INetworkEventsDefinitionContainer defContainer,
        IDarkPocketState darkPocketState
    )
    {
        _defContainer = defContainer;
        _darkPocketState = darkPocketState;
        darkPocketState.Exited += OnPocketExit;
    }

    public override void CallEvent(NetworkEvent e)
    {
        if (
            !_darkPocketState.IsInside
            || _defContainer.GetEventDefinition(e.cmd) is { isNoDelay: true } or { isUDP: true }
        )
        {
            base.CallEvent(e);
            return;
        }
        Log.Info($"Will not call event now because we are inside DarkPocket cmd: {e.cmd}");
        _eventBuffer.Add(e);
    }

    /// <summary>Drops all buffered events.</summary>
    public void Clear() => _eventBuffer.Clear();

    void OnPocketExit()
    {
        var kept = _eventBuffer;
        _eventBuffer = [];
        foreach (var e in kept)
            base.CallEvent(e);
    }

    public void Dispose() => _darkPocketState.Exited -= OnPocketExit;
}
