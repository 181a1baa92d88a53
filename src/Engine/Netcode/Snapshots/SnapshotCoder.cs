namespace Engine.Netcode;

/// <summary>Packs snapshots as differences from earlier ones, and unpacks them. Whatever has not changed takes a single
/// bit: a whole entity, or else a component, an element or a field.</summary>
public sealed partial class SnapshotCoder(Protocol protocol)
{
    public const int MaxEntities = 4096;

    readonly int[] scratch = new int[protocol.Types.Append(protocol.Command).Max(type => type.Layout.Words)];

    /// <param name="receiver">Network id of the client. It doesn't get its own commands back.</param>
    public void Write(BitWriter writer, Snapshot snapshot, in Baselines baselines, int receiver)
    {
        writer.Word(snapshot.Level);
        WriteAge(writer, snapshot, baselines.Newest);
        WriteAge(writer, snapshot, baselines.Middle);
        WriteAge(writer, snapshot, baselines.Oldest);

        var entities = snapshot.Entities;
        writer.Packed((uint)entities.Count);
        for (var i = 0; i < entities.Count; i++)
        {
            writer.Delta(entities.IdAt(i), i == 0 ? 0 : entities.IdAt(i - 1) + 1);
            WriteEntity(writer, entities.IdAt(i), entities[i], baselines, snapshot.Tick);
        }

        for (var i = 0; i < snapshot.Commands.Count; i++)
        {
            if (snapshot.Commands.OwnerAt(i) == receiver)
                continue;
            writer.Bit(true);
            var id = snapshot.Commands.IdAt(i);
            writer.Delta(id, 0);
            WriteCommands(
                writer,
                snapshot.Commands[i],
                ExpectFirstCommand(snapshot.Tick, id, baselines.Newest, receiver)
            );
        }

        writer.Bit(false);
    }

    static void WriteAge(BitWriter writer, Snapshot snapshot, Snapshot? baseline) =>
        writer.Packed(baseline == null ? 0 : (uint)snapshot.Tick.TicksSince(baseline.Tick));

    void WriteEntity(BitWriter writer, int id, ReadOnlySpan<int> record, in Baselines baselines, NetworkTick tick)
    {
        var old = baselines.Newest == null ? default : baselines.Newest.Entities.Find(id);
        if (!old.IsEmpty && writer.Bit(record.SequenceEqual(old)))
            return;
        if (old.IsEmpty || !writer.Bit(EntityBaseline.HasSameHead(record, old)))
        {
            old = default;
            foreach (var word in record[..RecordHead.Words])
                writer.Packed((uint)word);
        }

        var baseline = new EntityBaseline(protocol, baselines, tick, id, old, scratch);
        for (var part = new RecordWalker(protocol, record); part.MoveNext(); )
        {
            baseline.MoveNext();
            if (part.Type.Component.IsEnableable)
                writer.Bit(part.IsOn != 0);
            if (part.Type.IsBuffer)
                WriteBuffer(writer, part, baseline);
            else
                part.Type.Layout.WriteChanges(writer, part.Words, baseline.Component(part.Type.Layout));
        }
    }

    /// <summary>Writes a buffer. If its length has changed, all elements are written completely. Otherwise each is
    /// compared with the element that had its index before.</summary>
    static void WriteBuffer(BitWriter writer, in RecordWalker buffer, in EntityBaseline baseline)
    {
        var layout = buffer.Type.Layout;
        var isResized = buffer.Length != baseline.Length;
        if (!writer.Bit(isResized || !buffer.Words.SequenceEqual(baseline.Elements)))
            return;

        if (writer.Bit(isResized))
            writer.Delta(buffer.Length, baseline.Length);
        for (var i = 0; i < buffer.Length; i++)
            if (isResized)
                layout.WriteAll(writer, buffer[i], baseline.Zeros(layout));
            else
                layout.WriteChanges(writer, buffer[i], baseline.Element(i));
    }

    /// <summary>Writes commands. Each is compared with the one before it, with a tick that is one higher.</summary>
    void WriteCommands(BitWriter writer, ReadOnlySpan<int> commands, Span<int> expected)
    {
        var layout = protocol.Command.Layout;
        writer.Packed((uint)(commands.Length / layout.Words));
        for (var offset = 0; offset < commands.Length; offset += layout.Words)
        {
            var command = commands.Slice(offset, layout.Words);
            layout.WriteChanges(writer, command, expected);
            ExpectCommandAfter(command, expected);
        }
    }

    /// <summary>Returns what the first command of an entity is compared with. Much of a command stays the same for some
    /// time, so this is the newest command that the receiver has, however old it is.</summary>
    /// <param name="receiver">Network id of the client; null on a client, which only has what was sent to it.</param>
    Span<int> ExpectFirstCommand(NetworkTick tick, int id, Snapshot? baseline, int? receiver = null)
    {
        var expected = scratch.AsSpan(0, protocol.Command.Layout.Words);
        expected.Clear();
        for (var i = 0; i < baseline?.Commands.Count; i++)
            if (
                baseline.Commands.IdAt(i) == id
                && baseline.Commands.OwnerAt(i) != receiver
                && baseline.Commands[i] is { IsEmpty: false } known
            )
                known[^expected.Length..].CopyTo(expected);
        expected[^1] = (int)tick.Add(-1).Raw;
        return expected;
    }

    static void ExpectCommandAfter(ReadOnlySpan<int> command, Span<int> expected)
    {
        command.CopyTo(expected);
        expected[^1] = (int)NetworkTick.FromRaw((uint)command[^1]).Add(1).Raw;
    }
}
