using Kestro.GameMessages;

namespace Kestro.Networking;

/// <summary>News about the connection for whoever listens to the <see cref="GameMessenger"/>. They arrive at
/// once.</summary>
public abstract record NetworkStatisticstMessage : IGameMessage
{
    public bool IsEmpty() => false;
}

public sealed record StartRequestMessage(int RequestID, string Cmd) : NetworkStatisticstMessage;

public sealed record FinishedRequestMessage(NetworkEvent Event) : NetworkStatisticstMessage;

public sealed record StateStartedMessage(Type NetworkStateType) : NetworkStatisticstMessage;

public sealed record StateFinishedMessage(Type NetworkStateType, bool FinishedWithSuccess) : NetworkStatisticstMessage;
