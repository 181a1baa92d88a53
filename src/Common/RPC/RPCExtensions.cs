namespace Pexa.Common.RPC;

/// <summary>On a message to the server that waits for the connection.</summary>
public struct RpcCommandRequest : IComponent
{
    /// <summary>Type of the message's component, by which the log names the message.</summary>
    public int TypeIndex;

    public static RpcCommandRequest From<T>() => new() { TypeIndex = TypeOf<T>.Index };
}

public static class RPCExtensions
{
    /// <summary>Sends a message to the server. In a local match, it arrives in the same world.</summary>
    public static void CreateRpcCommandRequest<T>(this World world, in T command)
        where T : IComponent
    {
        var message = world.Create(RpcCommandRequest.From<T>());
        world.Add(message, command);
        if (!world.IsClient && !world.IsServer)
            world.Add<ReceivedRpc>(message);
    }

    /// <summary>Sends a message to the server. In a local match, it is lost.</summary>
    public static void CreateRpcCommandRequest<T>(this CommandBuffer commands, in T command)
        where T : IComponent => commands.Add(commands.Create(RpcCommandRequest.From<T>()), command);

    public static void CreateBroadcastRpc<T>(this World world, in T command)
        where T : IComponent => world.SendRpc(Entity.Null, command);

    public static void SendRpc<T>(this World world, Entity connection, in T command)
        where T : IComponent => world.Add(world.Create(command), new SendRpcRequest { TargetConnection = connection });
}
