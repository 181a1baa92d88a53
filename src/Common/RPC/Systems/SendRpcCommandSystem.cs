using Pexa.Utils.Logging;

namespace Pexa.Common.RPC;

/// <summary>Sends the messages that wait for a connection to the server, as soon as there is one.</summary>
[InGroup<SimulationGroup>]
public sealed class SendRpcCommandSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<RpcCommandRequest>();
        Require<NetworkId>();
    }

    protected override void OnUpdate()
    {
        var server = World.SingletonEntity<NetworkId>();
        using var waiting = Query<RpcCommandRequest>().Copy();
        foreach (var message in waiting)
        {
            var type = ComponentType.At(World.Get<RpcCommandRequest>(message).TypeIndex).Type;
            World.Add(message, new SendRpcRequest { TargetConnection = server });
            World.Remove<RpcCommandRequest>(message);
            World.Log($"<color=yellow>Sending</color> cmd={type.FullName}");
        }
    }
}
