/*
 * Converts cosmetic items and profile looks. Emojis, pickups and taunts share five values, which
 * ReadCustomization reads from the same object before each converter adds its own. The full
 * profile look is likewise built on the preview's Read function, so a change to the preview's keys
 * affects both. Single previews and lists of them use the same converter type.
 */
using JSBridge;
using JsTools;
using static Pexa.Platform.Js.Converters.RuleShapes;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<EmojiModel> EmojiConverter = new EmojiJsConverter();
    public readonly IJsConverter<PickupModel> PickupConverter = new PickupJsConverter();
    public readonly IJsConverter<TauntModel> TauntConverter = new TauntJsConverter();
    public readonly IJsConverter<IReadOnlyDictionary<string, IReadOnlyList<int>>> AllPickupsConverter = ByName<
        IReadOnlyList<int>
    >(ReadInts);
    public readonly IJsConverter<ProfileCustomizationPreview> ProfileCustomizationPreview =
        new ProfileCustomizationPreviewJsConverter();
    public readonly IJsConverter<IReadOnlyList<ProfileCustomizationPreview>> ProfileCustomizationPreviewArray = ArrayOf(
        new ProfileCustomizationPreviewJsConverter()
    );
    public readonly IJsConverter<ProfileCustomization> ProfileCustomization = new ProfileCustomizationJsConverter();
}

public sealed class EmojiJsConverter() : JsConverter<EmojiModel>(Read)
{
    internal static EmojiModel Read(JsValue value)
    {
        // The tuple's order is that of the shared reader. Image and alias are easily swapped by
        // mistake, so keep names and positions aligned with it.
        var (id, image, alias, rarity, isDefault) = ReadCustomization(value);
        return new(id, image, alias, rarity, isDefault, value["animation"].AsStringOrDefault(""));
    }
}

public sealed class PickupJsConverter() : JsConverter<PickupModel>(Read)
{
    internal static PickupModel Read(JsValue value)
    {
        var (id, image, alias, rarity, isDefault) = ReadCustomization(value);
        // Unlike an emoji's animation, which falls back to an empty text, "class" and "pickup" are
        // read without a fallback value.
        return new(id, image, alias, rarity, isDefault, value["class"].AsString(), value["pickup"].AsInteger());
    }
}

public sealed class TauntJsConverter() : JsConverter<TauntModel>(Read)
{
    internal static TauntModel Read(JsValue value)
    {
        var (id, image, alias, rarity, isDefault) = ReadCustomization(value);
        return new(id, image, alias, rarity, isDefault);
    }
}

public sealed class ProfileCustomizationPreviewJsConverter() : JsConverter<ProfileCustomizationPreview>(Read)
{
    /// <summary>
    /// Color is nullable, so a preview without a colour can be told from one with a transparent
    /// colour.
    /// </summary>
    internal static ProfileCustomizationPreview Read(JsValue value) =>
        new(
            value["Image"].AsStringOrDefault(),
            value["Color"].AsColorOrNull(),
            value["Gradient"].AsConverted(GradientConverter.Read),
            value["Alias"].AsConverted(LabelWithPlaceholderJsConverter.Read)
        );
}

public sealed class ProfileCustomizationJsConverter() : JsConverter<ProfileCustomization>(Read)
{
    internal static ProfileCustomization Read(JsValue value)
    {
        // The preview is read from the same value, not from a nested one: "Image", "Color",
        // "Gradient" and "Alias" lie beside "AvatarFrame" and "Decor". The model takes the frame
        // and the decor first, then these four.
        var (image, color, gradient, alias) = ProfileCustomizationPreviewJsConverter.Read(value);
        return new(
            value["AvatarFrame"].AsStringOrDefault(),
            value["Decor"].AsStringOrDefault(),
            image,
            color,
            gradient,
            alias
        );
    }
}
