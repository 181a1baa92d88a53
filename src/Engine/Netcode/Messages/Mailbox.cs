using Engine.Entities;
using Engine.Hosting;

namespace Engine.Netcode;

/// <summary>The messages of a world. It packs those that are to be sent, and creates entities for those that
/// arrive.</summary>
sealed class Mailbox(World world, Protocol protocol, IEntityNames names)
{
    /// <summary>After this many frames, a message that nobody has read is dropped.</summary>
    const int Patience = 8;

    /// <summary>The greatest number of unread messages. Whoever sends more is disconnected.</summary>
    const int MaxUnread = 4096;

    readonly BitWriter writer = new();
    readonly Query received = world.Query<ReceivedRpc>();

    public Query Outgoing { get; } = world.Query<SendRpcRequest>();

    /// <summary>Returns the packet of a request. It is valid until the next call.</summary>
    public ReadOnlySpan<byte> Pack(Entity request)
    {
        var index = IndexOf(request);
        if (index < 0)
            throw new InvalidOperationException(
                $"Entity {request} asks to be sent, and has no component that is marked as a message."
            );

        writer.Start(PacketKind.Message).Bits((uint)index, 8);
        writer.Tick(world.Singleton<NetworkTime>().ServerTick);
        protocol.Messages[index].Write(writer, world, request, names);
        return writer.Written;
    }

    /// <summary>Reads a message. Returns false if it is none, or this sender may not send it.</summary>
    public bool TryUnpack(ref BitReader reader, Entity connection, RpcSender sender)
    {
        var index = reader.Bits(8);
        var sentTick = reader.Tick();
        if (index >= protocol.Messages.Length || received.Count >= MaxUnread)
            return false;

        var type = protocol.Messages[index];
        if (type.Rules.Sender != sender && type.Rules.Sender != RpcSender.Either)
            return false;

        var message = type.Read(ref reader, world, names);
        if (!message.IsNull)
            world.Add(message, new ReceivedRpc { SourceConnection = connection, SentTick = sentTick });
        return !message.IsNull;
    }

    /// <summary>Drops messages that nobody reads. Called once per frame.</summary>
    public void DropUnread()
    {
        if (received.IsEmpty)
            return;

        using var all = received.Copy();
        foreach (var message in all)
        {
            var type = protocol.Messages[IndexOf(message)];
            if (type.Rules.Waits || ++world.Get<ReceivedRpc>(message).UnreadFrames < Patience)
                continue;
            Log.Once(
                LogLevel.Warning,
                $"[{world.Name}] Nothing reads {type.Layout.Type.Name}; such messages are dropped."
            );
            world.Destroy(message);
        }
    }

    /// <summary>Removes all messages, received ones and those that are to be sent.</summary>
    public void Clear()
    {
        received.DestroyAll();
        Outgoing.DestroyAll();
    }

    int IndexOf(Entity message)
    {
        for (var i = 0; i < protocol.Messages.Length; i++)
            if (protocol.Messages[i].IsOn(world, message))
                return i;
        return -1;
    }
}
