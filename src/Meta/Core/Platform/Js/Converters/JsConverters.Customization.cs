using JSBridge;
using JsTools;
using Pexa.Meta.Models.Customization;
using Pexa.Meta.Models.Profile;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<EmojiModel> EmojiConverter = Of(ReadEmoji);
    public readonly IJsConverter<PickupModel> PickupConverter = Of(ReadPickupSkin);
    public readonly IJsConverter<TauntModel> TauntConverter = Of(ReadTaunt);
    public readonly IJsConverter<IReadOnlyDictionary<string, IReadOnlyList<int>>> AllPickupsConverter = ByName<
        IReadOnlyList<int>
    >(ReadInts);
    public readonly IJsConverter<ProfileCustomizationPreview> ProfileCustomizationPreview = Of(ReadProfilePreview);
    public readonly IJsConverter<IReadOnlyList<ProfileCustomizationPreview>> ProfileCustomizationPreviewArray = ArrayOf(
        ReadProfilePreview
    );
    public readonly IJsConverter<ProfileCustomization> ProfileCustomization = Of(ReadProfileItem);

    static BaseCustomizationModel ReadItem(JsValue value) =>
        new(
            value["id"].AsInteger(),
            value["image"].AsStringOrDefault(""),
            value["alias"].AsString(),
            value["rarity"].AsInteger(),
            value["isDefault"].AsBoolean()
        );

    static EmojiModel ReadEmoji(JsValue value)
    {
        var (id, image, alias, rarity, isDefault) = ReadItem(value);
        return new(id, image, alias, rarity, isDefault, value["animation"].AsStringOrDefault(""));
    }

    static PickupModel ReadPickupSkin(JsValue value)
    {
        var (id, image, alias, rarity, isDefault) = ReadItem(value);
        return new(id, image, alias, rarity, isDefault, value["class"].AsString(), value["pickup"].AsInteger());
    }

    static TauntModel ReadTaunt(JsValue value)
    {
        var (id, image, alias, rarity, isDefault) = ReadItem(value);
        return new(id, image, alias, rarity, isDefault);
    }

    static ProfileCustomizationPreview ReadProfilePreview(JsValue value) =>
        new(
            value["Image"].AsStringOrDefault(),
            value["Color"].AsColorOrNull(),
            value["Gradient"].AsConverted(ReadGradient),
            value["Alias"].AsConverted(ReadLabelWithPlaceholders)
        );

    static ProfileCustomization ReadProfileItem(JsValue value)
    {
        var (image, color, gradient, alias) = ReadProfilePreview(value);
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
