using Engine.Entities;

namespace Engine.Netcode;

/// <summary>Stores a player's commands by tick, on the player's client or on the server. Game rules may empty the
/// buffer of an entity, so the buffer is filled from here before each tick.</summary>
abstract class CommandLog
{
    public const int Capacity = 128;

    /// <summary>The greatest number of commands in a packet.</summary>
    public const int MaxSent = 32;

    /// <summary>How many different commands have arrived, and how many of them after their tick.</summary>
    public int Received,
        Late;

    public static CommandLog For(Protocol protocol, IEntityNames names) =>
        (CommandLog)
            Activator.CreateInstance(
                typeof(CommandLog<>).MakeGenericType(protocol.Command.Layout.Type),
                protocol.Command.Layout,
                names
            )!;

    public abstract void Clear();

    /// <summary>Stores the command that the entity's buffer holds for <paramref name="gathered"/> as the command of
    /// several ticks. If there is none, these ticks have no command.</summary>
    public abstract void Take(World world, Entity entity, NetworkTick gathered, NetworkTick first, NetworkTick last);

    /// <summary>Fills the entity's buffer with the commands around a tick.</summary>
    public abstract void Fill(World world, Entity entity, NetworkTick tick);

    /// <summary>Writes the commands of a number of ticks that end with <paramref name="last"/>, the newest
    /// first.</summary>
    public abstract void Write(BitWriter writer, NetworkTick last, int ticks);

    /// <summary>Reads commands. Only those for the next tick are kept, and for the ticks up to
    /// <paramref name="maxLead"/> after it.</summary>
    public abstract void Read(ref BitReader reader, NetworkTick next, int maxLead, bool allowsCheats);

    /// <summary>Appends the commands of an entity's buffer for the other clients: the newest two up to this tick, from
    /// which the server predicts while others are late, and all later ones.</summary>
    public abstract void Capture(World world, Entity entity, NetworkTick now, RecordList list);

    /// <summary>Fills an entity's buffer with what <see cref="Capture"/> wrote.</summary>
    public abstract void Apply(ReadOnlySpan<int> words, World world, Entity entity);
}

sealed class CommandLog<T>(WordLayout layout, IEntityNames names) : CommandLog
    where T : struct, ICommand
{
    /// <summary>An entity gets the commands of this many ticks before and after the current one.</summary>
    const int TicksBefore = 12,
        TicksAfter = 8;

    readonly T[] commands = new T[Capacity];
    readonly NetworkTick[] counted = new NetworkTick[Capacity];
    readonly int[] zeros = new int[layout.Words],
        newest = new int[layout.Words],
        newer = new int[layout.Words],
        older = new int[layout.Words];

    ref T CommandAt(NetworkTick tick) => ref commands[tick.Index % Capacity];

    bool Has(NetworkTick tick) => CommandAt(tick).Tick == tick;

    public override void Clear() => Array.Clear(commands);

    public override void Take(World world, Entity entity, NetworkTick gathered, NetworkTick first, NetworkTick last)
    {
        var index = IndexOf(world.TryBuffer<T>(entity), gathered);
        for (var tick = first; !tick.IsNewerThan(last); tick = tick.Add(1))
        {
            CommandAt(tick) = index < 0 ? default : world.Buffer<T>(entity)[index];
            if (index >= 0)
                CommandAt(tick).Tick = tick;
        }
    }

    public override void Fill(World world, Entity entity, NetworkTick tick)
    {
        var buffer = world.Buffer<T>(entity);
        buffer.Clear();
        for (var i = -TicksBefore; i <= TicksAfter; i++)
            if (Has(tick.Add(i)))
                buffer.Add(CommandAt(tick.Add(i)));
    }

    public override void Write(BitWriter writer, NetworkTick last, int ticks)
    {
        var count = 0;
        while (last.IsValid && count < Math.Min(ticks, MaxSent) && Has(last.Add(-count)))
            count++;
        if (!writer.Bit(count > 0))
            return;

        writer.Bits((uint)count - 1, 5);
        writer.Tick(last);
        WordsOf(CommandAt(last), newest);
        layout.WriteAll(writer, newest, zeros);
        newest.CopyTo(newer, 0);
        for (var age = 1; age < count; age++)
        {
            WordsOf(CommandAt(last.Add(-age)), older);
            if (writer.Bit(layout.Differs(older, newer)))
                layout.WriteAll(writer, older, newest);
            older.CopyTo(newer, 0);
        }
    }

    public override void Read(ref BitReader reader, NetworkTick next, int maxLead, bool allowsCheats)
    {
        if (!reader.Bit())
            return;

        var count = (int)reader.Bits(5) + 1;
        var last = reader.Tick();
        if (!last.IsValid)
            reader.Fail();
        layout.ReadAll(ref reader, newest, zeros);
        newest.CopyTo(older, 0);
        for (var age = 0; age < count; age++)
        {
            if (age > 0 && reader.Bit())
                layout.ReadAll(ref reader, older, newest);
            if (reader.HasFailed)
                return;

            var tick = last.Add(-age);
            var lead = tick.TicksSince(next);
            if (Math.Abs(lead) > maxLead)
                continue;

            Count(tick, lead < 0);
            if (lead < 0)
                continue;
            ref var command = ref CommandAt(tick);
            layout.Apply(older, ref command, names);
            command.Tick = tick;
            command.Sanitize(allowsCheats);
        }
    }

    public override void Capture(World world, Entity entity, NetworkTick now, RecordList list)
    {
        var buffer = world.Buffer<T>(entity);
        var first = 1;
        for (var known = 0; known < 2 && first > -TicksBefore; )
            if (IndexOf(buffer, now.Add(--first)) >= 0)
                known++;

        for (var i = first; i <= TicksAfter; i++)
            if (IndexOf(buffer, now.Add(i)) is >= 0 and var index)
                layout.Capture(buffer[index], list.Append(layout.Words), names);
    }

    public override void Apply(ReadOnlySpan<int> words, World world, Entity entity)
    {
        if (world.TryBuffer<T>(entity) is not { Exists: true } buffer)
            return;

        buffer.Resize(words.Length / layout.Words);
        for (var i = 0; i < buffer.Length; i++)
            layout.Apply(words.Slice(i * layout.Words, layout.Words), ref buffer[i], names);
    }

    void Count(NetworkTick tick, bool isLate)
    {
        ref var seen = ref counted[tick.Index % Capacity];
        if (seen == tick)
            return;
        seen = tick;
        Received++;
        if (isLate)
            Late++;
    }

    /// <summary>The words of a command without its tick, which the packet contains in another form.</summary>
    void WordsOf(T command, Span<int> words)
    {
        command.Tick = default;
        layout.Capture(command, words, names);
    }

    static int IndexOf(DynamicBuffer<T> buffer, NetworkTick tick)
    {
        var all = buffer.Span;
        for (var i = all.Length - 1; i >= 0; i--)
            if (all[i].Tick == tick)
                return i;
        return -1;
    }
}
