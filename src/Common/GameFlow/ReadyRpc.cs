namespace Pexa.Common.GameFlow;

/// <summary>From a client: its player is ready for the round.</summary>
[Rpc(RpcSender.Client)]
public struct ReadyRpc : IComponent;
