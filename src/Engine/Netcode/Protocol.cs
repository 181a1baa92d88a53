using System.Reflection;
using Engine.Entities;

namespace Engine.Netcode;

/// <summary>All that a server and its clients must agree on: which components travel, the messages, the command. It is made once from
/// the marks in the code and shared by all worlds and threads.</summary>
public sealed class Protocol
{
    /// <summary>Changes whenever the framing of packets does.</summary>
    const int Framing = 2;

    /// <param name="assemblies">Where the marked types are; the engine's own are always known.</param>
    public Protocol(params IEnumerable<Assembly> assemblies)
    {
        var types = assemblies
            .Append(typeof(World).Assembly)
            .Distinct()
            .SelectMany(assembly => assembly.GetTypes())
            .Where(type => type.IsValueType)
            .OrderBy(type => type.FullName, StringComparer.Ordinal)
            .ToArray();

        var synced = types
            .Where(type => type.IsDefined(typeof(SyncAttribute)))
            .ToLookup(typeof(ICommand).IsAssignableFrom);
        Types = [.. synced[false].Select(ReplicatedType.Of)];
        Command = ReplicatedType.Of(synced[true].Single());
        Messages = [.. types.Where(type => type.IsDefined(typeof(RpcAttribute))).Select(MessageType.Of)];
        RolledBack = [.. types.Where(type => type.IsDefined(typeof(RollsBackAttribute))).Select(ComponentType.Of)];
        if (Types.Length > RecordHead.MaxTypes)
            throw new InvalidOperationException(
                $"At most {RecordHead.MaxTypes} types can travel, and {Types.Length} are marked."
            );

        var layouts = Types
            .Append(Command)
            .Select(type => type.Layout)
            .Concat(Messages.Select(message => message.Layout));
        Version = Hash128.Of($"{Framing} {string.Join(' ', layouts)}").Low;
    }

    /// <summary>Differs between two programs that can't read each other.</summary>
    public ulong Version { get; }

    public ReplicatedType[] Types { get; }

    /// <summary>Goes from its owner to the server, and from there to all others.</summary>
    public ReplicatedType Command { get; }
    public MessageType[] Messages { get; }
    internal ComponentType[] RolledBack { get; }
}

/// <summary>The first byte of each packet.</summary>
enum PacketKind : byte
{
    /// <summary>From a client, first of all: its version.</summary>
    Hello,

    /// <summary>The answer: the client's network id.</summary>
    Welcome,
    Message,

    /// <summary>From a client, each tick: what it has received, and its newest commands.</summary>
    Report,

    /// <summary>From the server: when the last report came.</summary>
    Timing,
    SnapshotPart,
}

static class Packets
{
    public const int MaxBytes = 1200;

    public static BitWriter Start(this BitWriter writer, PacketKind kind)
    {
        writer.Clear();
        writer.Bits((uint)kind, 8);
        return writer;
    }
}
