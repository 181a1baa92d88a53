namespace Pexa.Common.RPC;

/// <summary>Tells a client where its character appears in the level.</summary>
[Rpc(RpcSender.Server, Waits = true)]
public struct RespawnPositionRPC : IComponent
{
    public Vector3 Position;
    public Quaternion Rotation;
}
