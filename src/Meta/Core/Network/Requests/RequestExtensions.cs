namespace Pexa.Meta.Network;

static class RequestExtensions
{
    /// <summary>Whether the request changes the player on the server. A batch of offline requests doesn't count,
    /// because the client has already made these changes.</summary>
    public static bool ChangesPlayer(this NetworkProtocolRequestDefinition<MSP.Request> definition) =>
        definition.isStateChanger && definition.Request != MSP.Request.PROCESS_OFFLINE_BATCH;

    /// <summary>Calls the callback in the next frame, so that the caller can finish its own work before it is told of a
    /// refusal.</summary>
    public static void InvokeNextFrame(this Action<NetworkEvent>? callback, NetworkEvent e) =>
        Kestro.Routines.Routiner.GoOnNextFrame(() => callback.InvokeSafe(e));
}
