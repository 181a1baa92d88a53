using Kestro.GameMessages;

namespace Kestro.Networking;

/// <summary>Messages about the connection for listeners of the <see cref="GameMessenger"/>. They are delivered at
/// once.</summary>
public abstract record NetworkStatisticstMessage : IGameMessage
{
    public bool IsEmpty() => false;
}

public sealed record StartRequestMessage(int RequestID, string Cmd) : NetworkStatisticstMessage;

public sealed record FinishedRequestMessage(NetworkEvent Event) : NetworkStatisticstMessage;

public sealed record StateStartedMessage(Type NetworkStateType) : NetworkStatisticstMessage;

public sealed record StateFinishedMessage(Type NetworkStateType, bool FinishedWithSuccess) : NetworkStatisticstMessage;
