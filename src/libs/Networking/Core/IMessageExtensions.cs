/*
 * Wraps Protobuf serialization for whole arrays, segments, byte strings and coded streams. When
 * the type is known at compile time, one parser per message type is reused; when only a Type is
 * available, an empty instance is created and the bytes are merged into it. Malformed input makes
 * the Protobuf exception reach the caller.
 */
namespace Kestro.Protobuf;

/// <summary>Converts messages to bytes and back. Their type may be known at compile time or only at run time.</summary>
public static class IMessageExtensions
{
    public static byte[] ToBinary(this IMessage message) => message.ToByteArray();

    public static ArraySegment<byte> ToArraySegment(this IMessage message) => new(message.ToByteArray());

    public static IMessage? FromBinary(byte[]? binary, Type type) => binary == null ? null : Parse(type, binary);

    public static IMessage? FromBinary(ByteString? binary, Type type) =>
        binary == null ? null : Parse(type, binary.Span);

    public static T FromBinary<T>(byte[] binary)
        where T : IMessage<T>, new() => Parser<T>.Instance.ParseFrom(binary);

    public static T FromBinary<T>(byte[] binary, int offset, int count)
        where T : IMessage<T>, new() => Parser<T>.Instance.ParseFrom(binary, offset, count);

    public static T FromBinary<T>(ArraySegment<byte> binary)
        where T : IMessage<T>, new() => Parser<T>.Instance.ParseFrom(binary.AsSpan());

    public static T FromBinary<T>(ByteString binary)
        where T : IMessage<T>, new() => Parser<T>.Instance.ParseFrom(binary);

    public static T FromBinary<T>(CodedInputStream binary)
        where T : IMessage<T>, new() => Parser<T>.Instance.ParseFrom(binary);

    /// <summary>
    /// Keeps what the message already holds: repeated fields grow, and only singular fields present
    /// in the bytes are replaced or merged.
    /// </summary>
    public static void MergeFrom(this IMessage message, ArraySegment<byte> binary) =>
        message.MergeFrom(binary.AsSpan());

    public static T? SafeClone<T>(this T? message)
        where T : class, IDeepCloneable<T> => message?.Clone();

    static IMessage Parse(Type type, ReadOnlySpan<byte> binary)
    {
        // The type needs a public parameterless constructor and must implement IMessage, otherwise
        // this line throws.
        var message = (IMessage)Activator.CreateInstance(type)!;
        message.MergeFrom(binary);
        return message;
    }

    static class Parser<T>
        where T : IMessage<T>, new()
    {
        /// <summary>
        /// A static field of a generic class exists once per T, so each message type gets its own
        /// parser.
        /// </summary>
        public static readonly MessageParser<T> Instance = new(() => new T());
    }
}
