/*
 * Handles what the transport reports while the client polls it. A welcome creates the connection
 * entity, and only then are messages, timings and snapshot parts accepted. Timings steer the
 * command clock and the round trip estimate. Parts are joined and decoded into a spare snapshot,
 * which becomes the newest one for the predicted ticks to apply. A handler that finds bad data
 * closes nothing itself: it records a reason, and the poll closes the link afterwards.
 */
namespace Engine.Netcode;

public sealed partial class NetworkClient
{
    readonly SnapshotParts parts = new();
    readonly Snapshot[] kept = [.. Enumerable.Range(0, Snapshot.Kept).Select(_ => new Snapshot())];

    /// <summary>The snapshot that is being read. If it turns out to be broken, none of the kept ones is lost.</summary>
    Snapshot spare = new();
    int keptCount;
    uint? timedStamp;

    /// <summary>When set, the connection has ended for this reason. It is closed after all packets were
    /// received.</summary>
    DisconnectReason? ended;

    internal Snapshot? Newest { get; private set; }

    void ForgetSnapshots()
    {
        // The kept snapshots are handed to the coder with each new one, so those of the last
        // connection must not remain.
        foreach (var snapshot in kept)
            snapshot.Start(default, 0);
        parts.Clear();
        Newest = null;
        timedStamp = null;
    }

    void ITransportListener.OnOpened(int opened, string ticket)
    {
        link = opened;
        heardAt = network.Now;
        writer.Start(PacketKind.Hello).Bits((uint)version, 32);
        writer.Bits((uint)(version >> 32), 32);
        Send(writer.Written, true);
        transport!.Flush();
    }

    /// <summary>
    /// A reason that was recorded earlier, such as a refusal, is kept.
    /// </summary>
    void ITransportListener.OnClosed(int closed, DisconnectReason reason) => ended ??= reason;

    void ITransportListener.OnPacket(int from, ReadOnlySpan<byte> packet, bool isReliable)
    {
        if (ended != null)
            return;

        // Any packet counts as a sign of life, which the timeouts in Poll are measured from.
        heardAt = network.Now;
        var reader = new BitReader(packet);
        switch ((PacketKind)reader.Bits(8))
        {
            // A second welcome, or anything else before the first, falls through to the refusal.
            case PacketKind.Welcome when Connection.IsNull:
                ReadWelcome(ref reader);
                break;
            case PacketKind.Message when !Connection.IsNull:
                if (!mailbox.TryUnpack(ref reader, Connection, RpcSender.Server))
                    Refuse(DisconnectReason.InvalidRpc, "a message that can't be read");
                break;
            case PacketKind.Timing when !Connection.IsNull:
                ReadTiming(ref reader);
                break;
            case PacketKind.SnapshotPart when !Connection.IsNull:
                ReadSnapshotPart(packet);
                break;
            default:
                Refuse(DisconnectReason.ProtocolError, "a packet that makes no sense here");
                break;
        }
    }

    void ReadWelcome(ref BitReader reader)
    {
        OwnId = reader.Word();
        if (OwnId <= 0)
        {
            Refuse(DisconnectReason.ProtocolError, "no network id");
            return;
        }

        // Until now, the world has shown what it knew last.
        Replicas.Clear();
        Connection = world.Create(new NetworkId { Value = OwnId });
        // Poll, ReadTiming and Count get this component without a check, so it must exist as soon
        // as the connection does.
        world.Add<NetworkSnapshotAck>(Connection);
        events.Add(new ConnectionEvent(OwnId, Connection, ConnectionState.Connected));
    }

    void ReadTiming(ref BitReader reader)
    {
        var timing = LinkTiming.Read(ref reader);
        if (reader.HasFailed || !timing.Arrival.IsValid)
        {
            Refuse(DisconnectReason.ProtocolError, "a broken timing");
            return;
        }

        // The signed difference survives the wrap of the stamp: 5 minus 4294967290 gives 11 ms.
        var age = (int)(Stamp - timing.Stamp);
        var isFirst = timedStamp == null;
        // Timings that are repeated or out of order are dropped, so none is measured twice.
        if (age < 0 || timedStamp is { } last && (int)(timing.Stamp - last) <= 0)
            return;

        timedStamp = timing.Stamp;
        clock.Measure((network.Now - age / 1000.0) * TicksPerSecond, timing.Arrival);

        // The time for which a packet waited, because this machine had a long frame, is not part of the round trip.
        ref var ack = ref world.Get<NetworkSnapshotAck>(Connection);
        var roundTrip = Math.Max(0, age - (float)timing.Held);
        // A rise is capped, a fall isn't: with an estimate of 60 ms, a round trip of 500 ms adds
        // only 100 / 8 = 12.5 ms.
        var surprise = isFirst ? 0 : Math.Min(roundTrip - ack.EstimatedRtt, 100);
        ack.EstimatedRtt += isFirst ? roundTrip : surprise / 8;
        ack.RttSpread += (Math.Abs(surprise) - ack.RttSpread) / 32;
        ack.ServerCommandAge = timing.CommandAge;
        ack.LastReceivedSnapshotByRemote = timing.Acknowledged;
        Statistics.Commands = timing.Commands;
        Statistics.LateCommands = timing.LateCommands;
    }

    void ReadSnapshotPart(ReadOnlySpan<byte> packet)
    {
        if (!parts.TryAdd(packet, out var tick, out var bytes))
        {
            Refuse(DisconnectReason.ProtocolError, "a broken part of a snapshot");
            return;
        }

        // No bytes means that there is nothing to decode yet. Older snapshots are skipped, so the
        // newest tick only rises during a connection.
        if (bytes.IsEmpty || Newest != null && !tick.IsNewerThan(Newest.Tick))
            return;

        var result = coder.Read(bytes, tick, spare, kept);
        if (result == SnapshotResult.Malformed)
            Refuse(DisconnectReason.ProtocolError, "a broken snapshot");
        if (result != SnapshotResult.Read)
            return;

        // Must come before Newest changes, because the gap to it tells how many snapshots were
        // missed.
        Count(spare, bytes.Length);
        Newest = spare;
        // The newest snapshot takes the oldest one's place in the ring, and the oldest becomes the
        // buffer for the next read.
        ref var oldest = ref kept[keptCount++ % kept.Length];
        (oldest, spare) = (spare, oldest);
    }

    void Count(Snapshot snapshot, int bytes)
    {
        // Each snapshot, arrived or missed, counts for a hundredth of the average.
        const float Keeps = 0.99f;
        ref var loss = ref world.Get<NetworkSnapshotAck>(Connection).PacketLoss;
        // At an interval of 3 ticks, a gap of 9 means 2 missed.
        var missed = Newest == null ? 0 : snapshot.Tick.TicksSince(Newest.Tick) / SnapshotInterval - 1;
        // In percent: from 0, one missed and one arrived give 0.99 * (100 - 99) = 0.99.
        loss = Keeps * (100 - (100 - loss) * (float)Math.Pow(Keeps, Math.Max(0, missed)));

        if (snapshot.Level == 0)
            return;
        Statistics.Snapshots++;
        Statistics.SnapshotBytes += bytes;
        Statistics.RawBytes += 4 * (snapshot.Entities.WordCount + snapshot.Commands.WordCount);
    }
}
