/*
 * Turns the state of the world into packets for the clients. Send names new entities, then sends
 * the waiting messages, and in ticks that are a multiple of the snapshot interval adds timing and
 * snapshots. Clients share the captured snapshots, while the encoding is made per client, against
 * the baselines it has acknowledged. The writers are reused, so a packet has to go to the
 * transport before the next one is begun.
 */
using Engine.Entities;

namespace Engine.Netcode;

public sealed partial class NetworkServer
{
    // The world is captured once per tick for all clients, with the level and without it.
    readonly Snapshot[] whole = NewSnapshots(),
        withoutLevel = NewSnapshots();
    readonly BitWriter body = new();
    readonly CommandLog commandReader;
    readonly Query replicated;
    int lastId;

    static Snapshot[] NewSnapshots() => [.. Enumerable.Range(0, Snapshot.Kept).Select(_ => new Snapshot())];

    internal override void Send()
    {
        // Naming comes first because a capture skips entities whose id is still 0, which would
        // keep new ones out of this tick's snapshot.
        NameNewEntities();
        SendMessages();
        if (Now.Index % SnapshotInterval == 0)
            foreach (var client in clients)
            {
                SendTiming(client);
                if (HasJoined(client))
                    SendSnapshot(client);
            }

        transport.Flush();
    }

    /// <summary>Gives ids to entities that were created since the last call. Once per second, it forgets those that
    /// were destroyed.</summary>
    void NameNewEntities()
    {
        var now = Now;
        foreach (var row in replicated)
        {
            ref var replica = ref row.Get<Replicated>();
            if (replica.Name.Id != 0)
                continue;
            replica.Name = new ReplicaId(++lastId, now);
            Records.Known[lastId] = row.Entity;
        }

        if (now.Index % TicksPerSecond != 0)
            return;
        // Entries may be removed inside the loop, since Dictionary.Remove does not invalidate a
        // running enumeration.
        foreach (var (id, entity) in Records.Known)
            if (!world.Exists(entity))
                Records.Known.Remove(id);
    }

    void SendMessages()
    {
        if (mailbox.Outgoing.IsEmpty)
            return;

        // Walks a copy, because destroying a request changes what the query finds. A request is
        // destroyed even if no client matched its target.
        using var requests = mailbox.Outgoing.Copy();
        foreach (var request in requests)
        {
            var target = world.Get<SendRpcRequest>(request).TargetConnection;
            var packet = mailbox.Pack(request);
            foreach (var client in clients)
                if (client.NetworkId != 0 && (target.IsNull || target == client.Connection))
                    transport.Send(client.Link, packet, true);
            world.Destroy(request);
        }
    }

    void SendTiming(ClientLink client)
    {
        if (!client.ReportArrival.IsValid)
            return;

        new LinkTiming(
            client.ReportStamp,
            (uint)((network.Now - client.ReportedAt) * 1000),
            client.ReportArrival,
            client.CommandAge,
            client.Acknowledged,
            client.Commands.Received,
            client.Commands.Late
        ).Write(writer.Start(PacketKind.Timing));
        transport.Send(client.Link, writer.Written, false);
    }

    void SendSnapshot(ClientLink client)
    {
        // Has to come before the baselines are read: it may reuse the object of an old snapshot,
        // whose changed tick then keeps it out of the baselines.
        var snapshot = Capture(IsInLevel(client) ? Level : 0);
        body.Clear();
        coder.Write(body, snapshot, client.Baselines, client.NetworkId);
        client.NoteSent(snapshot);

        var bytes = body.Written;
        // Rounds up: with parts of 1000 bytes, 2001 bytes would give (2001 + 999) / 1000 = 3
        // parts.
        var count = (bytes.Length + SnapshotParts.PartBytes - 1) / SnapshotParts.PartBytes;
        Span<byte> packet = stackalloc byte[Packets.MaxBytes];
        for (var i = 0; i < count; i++)
            transport.Send(client.Link, packet[..SnapshotParts.Write(packet, snapshot.Tick, i, count, bytes)], false);
    }

    Snapshot Capture(int level)
    {
        var now = Now;
        // Successive snapshots take successive slots and overwrite the oldest. With an interval of
        // 2 and 32 kept, tick 130 would go to slot 65 % 32 = 1, as tick 66 did.
        var snapshot = (level == 0 ? withoutLevel : whole)[now.Index / SnapshotInterval % Snapshot.Kept];
        if (snapshot.Tick == now)
            return snapshot;

        Records.Capture(snapshot, now, level);
        if (level == 0)
            return snapshot;

        // A replay from this snapshot needs the command of this tick, and the previous one to see what has changed.
        foreach (var row in commanded)
        {
            snapshot.Commands.Begin(row.Get<Replicated>().Name.Id, row.Get<NetworkOwner>().NetworkId);
            commandReader.Capture(world, row.Entity, now, snapshot.Commands);
        }

        return snapshot;
    }
}
