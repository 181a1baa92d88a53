namespace Pexa.Common.GameFlow;

/// <summary>Sent by a client when its player is ready for the round.</summary>
[Rpc(RpcSender.Client)]
public struct ReadyRpc : IComponent;
