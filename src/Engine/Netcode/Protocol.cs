using System.Reflection;
using Engine.Entities;

namespace Engine.Netcode;

/// <summary>Everything that a server and its clients must agree on: the replicated components, the messages and the
/// command. It is created once, from the attributes in the code, and shared by all worlds and threads.</summary>
public sealed class Protocol
{
    /// <summary>Must be changed whenever the format of packets changes.</summary>
    const int Framing = 5;

    /// <param name="assemblies">Assemblies with marked types. The engine's own are always included.</param>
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

    /// <summary>Differs between programs that can't read each other's packets.</summary>
    public ulong Version { get; }

    public ReplicatedType[] Types { get; }

    /// <summary>The type of the players' commands. They go from the player to the server, and from there to all
    /// others.</summary>
    public ReplicatedType Command { get; }
    public MessageType[] Messages { get; }
    internal ComponentType[] RolledBack { get; }
}

/// <summary>The first byte of each packet.</summary>
enum PacketKind : byte
{
    /// <summary>The first packet of a client, with its version.</summary>
    Hello,

    /// <summary>The server's answer, with the client's network id.</summary>
    Welcome,
    Message,

    /// <summary>Sent by a client in each tick: what it has received, and its newest commands.</summary>
    Report,

    /// <summary>Sent by the server: when the last report arrived.</summary>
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
