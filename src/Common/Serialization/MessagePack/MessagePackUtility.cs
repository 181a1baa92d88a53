using Engine.Entities;
using MessagePack;
using MessagePack.Formatters;
using MessagePack.Resolvers;
using Pexa.Common.LocoStateMachine;
using Pexa.Generated;

namespace Pexa.Common.MessagePack;

/// <summary>Presets as bytes: MessagePack, compressed from 64 bytes on. Fixed texts and view slots are written as their
/// text, item types as their number.</summary>
public static class MessagePackUtility
{
    static readonly MessagePackSerializerOptions Options = MessagePackSerializerOptions
        .Standard.WithCompression(MessagePackCompression.Lz4BlockArray)
        .WithResolver(
            CompositeResolver.Create(
                [
                    new Formatter<FixedString32, string>(text => text.Text, text => Given(text)),
                    new Formatter<FixedString64, string>(text => text.Text, text => Given(text)),
                    new Formatter<FixedString128, string>(text => text.Text, text => Given(text)),
                    new Formatter<FixedString512, string>(text => text.Text, text => Given(text)),
                    new Formatter<FixedString4096, string>(text => text.Text, text => Given(text)),
                    new Formatter<LocoViewSlot, string>(slot => slot.Name.Text, name => new LocoViewSlot(Given(name))),
                    new Formatter<ItemType, int>(type => type.EnumValue, value => new ItemType(value)),
                ],
                [StandardResolver.Instance]
            )
        );

    public static byte[] Serialize<T>(T value) => MessagePackSerializer.Serialize(value, Options);

    public static T Deserialize<T>(byte[] bytes) => MessagePackSerializer.Deserialize<T>(bytes, Options);

    public static object? Deserialize(Type type, byte[] bytes) =>
        MessagePackSerializer.Deserialize(type, bytes, Options);

    static string Given(string? text) =>
        text ?? throw new MessagePackSerializationException("A text is expected, not nil.");

    /// <summary>Writes a type as a simpler one.</summary>
    sealed class Formatter<T, TWritten>(Func<T, TWritten> write, Func<TWritten, T> read) : IMessagePackFormatter<T>
    {
        public void Serialize(ref MessagePackWriter writer, T value, MessagePackSerializerOptions options) =>
            options.Resolver.GetFormatterWithVerify<TWritten>().Serialize(ref writer, write(value), options);

        public T Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options) =>
            read(options.Resolver.GetFormatterWithVerify<TWritten>().Deserialize(ref reader, options));
    }
}
