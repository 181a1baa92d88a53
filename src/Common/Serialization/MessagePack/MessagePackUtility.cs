/*
 * Both directions share one set of options, so bytes written by Serialize can be read back by
 * either Deserialize overload, provided the type asked for matches the one that was written.
 */
using MessagePack;
using MessagePack.Resolvers;

namespace Pexa.Common.MessagePack;

/// <summary>Converts presets into bytes and back. The format is MessagePack, compressed from 64 bytes on.</summary>
public static class MessagePackUtility
{
    /// <summary>
    /// PexaResolver comes first because the first resolver that knows a type supplies its
    /// formatter.
    /// </summary>
    static readonly MessagePackSerializerOptions Options = MessagePackSerializerOptions
        .Standard.WithCompression(MessagePackCompression.Lz4BlockArray)
        .WithResolver(CompositeResolver.Create(PexaResolver.Instance, StandardResolver.Instance));

    public static byte[] Serialize<T>(T value) => MessagePackSerializer.Serialize(value, Options);

    public static T Deserialize<T>(byte[] bytes) => MessagePackSerializer.Deserialize<T>(bytes, Options);

    public static object? Deserialize(Type type, byte[] bytes) =>
        MessagePackSerializer.Deserialize(type, bytes, Options);
}
