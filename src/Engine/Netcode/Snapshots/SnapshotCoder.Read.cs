/*
 * Unpacks what Write has packed, in the same order: the level, the ages of the baselines, the
 * entities, then the commands. Read has ReadBaselines find the earlier snapshots first, because
 * everything after them is decoded as a difference from these. ReadEntity and ReadBuffer append
 * words in the order in which RecordWalker takes them. A failure stays in the reader, and the
 * loops test for it. The snapshot fills up along the way, so its content only counts if the result
 * is Read.
 */
namespace Engine.Netcode;

public enum SnapshotResult
{
    Read,

    /// <summary>The snapshot was compared with one that is no longer kept.</summary>
    LacksBaseline,
    Malformed,
}

public sealed partial class SnapshotCoder
{
    const int MaxElements = 1024;
    const int MaxWords = 1 << 20;

    /// <param name="kept">The snapshots that were read before. The baselines must be among them.</param>
    public SnapshotResult Read(
        ReadOnlySpan<byte> bytes,
        NetworkTick tick,
        Snapshot snapshot,
        ReadOnlySpan<Snapshot> kept
    )
    {
        var reader = new BitReader(bytes);
        snapshot.Start(tick, reader.Word());
        var result = ReadBaselines(ref reader, tick, kept, out var baselines);
        if (result != SnapshotResult.Read)
            return result;

        var entities = snapshot.Entities;
        var count = reader.Packed();
        if (count > MaxEntities)
            return SnapshotResult.Malformed;

        for (var i = 0; i < count && !reader.HasFailed; i++)
        {
            // The id is stored as its distance from the previous id plus one, so 8 after 7 takes a
            // delta of 0.
            var id = reader.Delta(i == 0 ? 0 : entities.IdAt(i - 1) + 1);
            // RecordList.Find does a binary search, so ids must rise strictly. An id of 0 stands
            // for no entity.
            var isInOrder = i == 0 || id > entities.IdAt(i - 1);
            if (id == 0 || !isInOrder || entities.WordCount > MaxWords)
                return SnapshotResult.Malformed;

            entities.Begin(id);
            ReadEntity(ref reader, id, entities, baselines, tick);
        }

        while (!reader.HasFailed && reader.Bit())
            ReadCommands(ref reader, snapshot, baselines.Newest);
        return reader.HasFailed ? SnapshotResult.Malformed : SnapshotResult.Read;
    }

    static SnapshotResult ReadBaselines(
        ref BitReader reader,
        NetworkTick tick,
        ReadOnlySpan<Snapshot> kept,
        out Baselines baselines
    )
    {
        baselines = default;
        var newest = reader.Packed();
        var middle = reader.Packed();
        var oldest = reader.Packed();

        // Two baselines of the same tick would make the predictor divide by zero.
        var hasThree = newest > 0 && middle > newest && oldest > middle;
        // If middle and oldest are absent, newest is the greatest age, otherwise oldest is. The
        // limit also keeps the cast to int in Find from overflowing.
        var isTooOld = Math.Max(newest, oldest) > ushort.MaxValue;
        // Ages of 2, 4, 6 or 2, 0, 0 are accepted, but 2, 4, 0 is not: middle and oldest only come
        // together.
        if (reader.HasFailed || isTooOld || !hasThree && (middle | oldest) != 0)
            return SnapshotResult.Malformed;

        baselines = new Baselines(Find(kept, tick, newest), Find(kept, tick, middle), Find(kept, tick, oldest));
        var isMissing =
            newest > 0 && baselines.Newest == null
            || hasThree && (baselines.Middle == null || baselines.Oldest == null);
        return isMissing ? SnapshotResult.LacksBaseline : SnapshotResult.Read;
    }

    static Snapshot? Find(ReadOnlySpan<Snapshot> kept, NetworkTick tick, uint age)
    {
        foreach (var snapshot in kept)
            if (age > 0 && snapshot.Tick == tick.Add(-(int)age))
                return snapshot;
        return null;
    }

    void ReadEntity(ref BitReader reader, int id, RecordList list, in Baselines baselines, NetworkTick tick)
    {
        var old = baselines.Newest == null ? default : baselines.Newest.Entities.Find(id);
        // The bit only exists if the newest baseline has the entity, as in WriteEntity. Reading it
        // in other cases would shift everything that follows.
        if (!old.IsEmpty && reader.Bit())
        {
            old.CopyTo(list.Append(old.Length));
            return;
        }

        var head = list.Append(RecordHead.Words);
        if (!old.IsEmpty && reader.Bit())
            old[..RecordHead.Words].CopyTo(head);
        else
        {
            old = default;
            foreach (ref var word in head)
                word = (int)reader.Packed();
        }

        var baseline = new EntityBaseline(protocol, baselines, tick, id, old, scratch);
        // The enumerator holds a copy of the type bits, so it isn't disturbed when Append moves
        // the list to a larger array.
        foreach (var index in RecordHead.Of(head).Types)
        {
            // The set has room for 128 types, so a received bit can name an index that the
            // protocol doesn't have.
            if (index >= protocol.Types.Length)
                reader.Fail();
            if (reader.HasFailed)
                return;

            var type = protocol.Types[index];
            baseline.MoveNext();
            if (type.Component.IsEnableable)
                list.Append(1)[0] = (int)reader.Bits(1);
            if (type.IsBuffer)
                ReadBuffer(ref reader, type.Layout, list, baseline);
            else
                type.Layout.ReadChanges(ref reader, list.Append(type.Layout.Words), baseline.Component(type.Layout));
        }
    }

    static void ReadBuffer(ref BitReader reader, WordLayout layout, RecordList list, scoped EntityBaseline baseline)
    {
        if (!reader.Bit())
        {
            list.Append(1)[0] = baseline.Length;
            baseline.Elements.CopyTo(list.Append(baseline.Elements.Length));
            return;
        }

        var isResized = reader.Bit();
        var length = isResized ? reader.Delta(baseline.Length) : baseline.Length;
        // The cast turns a negative length into a huge one, so a single test covers both ends.
        // Each element is taken to need at least a bit: with 40 bits left, a length of 41 fails
        // before any space is appended.
        if ((uint)length > Math.Min(MaxElements, reader.BitsLeft))
        {
            reader.Fail();
            return;
        }

        list.Append(1)[0] = length;
        for (var i = 0; i < length; i++)
            if (isResized)
                layout.ReadAll(ref reader, list.Append(layout.Words), baseline.Zeros(layout));
            else
                layout.ReadChanges(ref reader, list.Append(layout.Words), baseline.Element(i));
    }

    void ReadCommands(ref BitReader reader, Snapshot snapshot, Snapshot? baseline)
    {
        var layout = protocol.Command.Layout;
        var id = reader.Delta(0);
        snapshot.Commands.Begin(id);
        var count = reader.Packed();
        if (count > CommandLog.Capacity || snapshot.Commands.Count > snapshot.Entities.Count)
        {
            reader.Fail();
            return;
        }

        // This span lies in scratch, which each EntityBaseline is given too, so commands are read
        // only after all entities.
        var expected = ExpectFirstCommand(snapshot.Tick, id, baseline);
        // In a snapshot of tick 100, the first command is expected to have tick 99. If it turns
        // out to have 97, the next is expected to have 98.
        for (var i = 0; i < count; i++)
        {
            var command = snapshot.Commands.Append(layout.Words);
            layout.ReadChanges(ref reader, command, expected);
            ExpectCommandAfter(command, expected);
        }
    }
}
