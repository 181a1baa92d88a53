namespace Pexa.Meta.Network;

static class RequestExtensions
{
    /// <summary>The batch of offline requests only tells the server what has happened already.</summary>
    public static bool ChangesPlayer(this NetworkProtocolRequestDefinition<MSP.Request> definition) =>
        definition.isStateChanger && definition.Request != MSP.Request.PROCESS_OFFLINE_BATCH;

    /// <summary>So that a caller may finish his own books before he hears of a refusal.</summary>
    public static void InvokeNextFrame(this Action<NetworkEvent>? callback, NetworkEvent e) =>
        Kestro.Routines.Routiner.GoOnNextFrame(() => callback.InvokeSafe(e));
}
