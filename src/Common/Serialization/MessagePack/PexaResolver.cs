/*
 * Looks up a formatter by the exact type, in a fixed map whose entries each pair a type with two
 * conversions, to and from a string or an int. The nested Formatter applies the conversion and
 * leaves the actual writing and reading to the formatter of the simpler type, which it takes from
 * the options in use. Those options therefore need another resolver beside this one that knows
 * string and int.
 */
using MessagePack;
using MessagePack.Formatters;

namespace Pexa.Common.MessagePack;

/// <summary>Defines how the game's own types are written in MessagePack: fixed strings and view slots as strings, item
/// types as numbers.</summary>
public sealed class PexaResolver : IFormatterResolver
{
    public static readonly PexaResolver Instance = new();

    static readonly Dictionary<Type, IMessagePackFormatter> FormatterMap = new()
    {
        [typeof(FixedString32)] = new Formatter<FixedString32, string>(text => text.Text, text => Given(text)),
        [typeof(FixedString64)] = new Formatter<FixedString64, string>(text => text.Text, text => Given(text)),
        [typeof(FixedString128)] = new Formatter<FixedString128, string>(text => text.Text, text => Given(text)),
        [typeof(FixedString512)] = new Formatter<FixedString512, string>(text => text.Text, text => Given(text)),
        [typeof(FixedString4096)] = new Formatter<FixedString4096, string>(text => text.Text, text => Given(text)),
        [typeof(LocoViewSlot)] = new Formatter<LocoViewSlot, string>(
            slot => slot.Name.Text,
            name => new LocoViewSlot(Given(name))
        ),
        [typeof(ItemType)] = new Formatter<ItemType, int>(type => type.EnumValue, value => new ItemType(value)),
    };

    /// <summary>
    /// Null for an unlisted type tells a composite resolver to try its next one.
    /// </summary>
    public IMessagePackFormatter<T>? GetFormatter<T>() =>
        FormatterMap.GetValueOrDefault(typeof(T)) as IMessagePackFormatter<T>;

    /// <summary>
    /// Nil is valid for a MessagePack string and is read as null, so it is rejected here before it
    /// reaches a conversion.
    /// </summary>
    static string Given(string? text) =>
        text ?? throw new MessagePackSerializationException("A text is expected, not nil.");

    /// <summary>Writes a type in the form of a simpler one.</summary>
    sealed class Formatter<T, TWritten>(Func<T, TWritten> write, Func<TWritten, T> read) : IMessagePackFormatter<T>
    {
        /// <summary>
        /// For example, an ItemType whose EnumValue is 7 is written as the plain int 7.
        /// </summary>
        public void Serialize(ref MessagePackWriter writer, T value, MessagePackSerializerOptions options) =>
            options.Resolver.GetFormatterWithVerify<TWritten>().Serialize(ref writer, write(value), options);

        public T Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options) =>
            read(options.Resolver.GetFormatterWithVerify<TWritten>().Deserialize(ref reader, options));
    }
}
