using System.Numerics;
using Engine.Rendering;
using JSBridge;
using JsTools;
using AlphaKey = Engine.UI.Gradient.AlphaKey;
using ColorKey = Engine.UI.Gradient.ColorKey;

namespace Pexa.Platform.Js.Converters;

/// <summary>A converter for each model that the rules return, with one file for each feature. The <c>Read</c> functions
/// define the format of the results: property names must be spelled exactly as in the scripts. A property that is read
/// with <c>AsConverted</c> may be null but not missing; one that is read with <c>AsOptional</c> may be
/// either.</summary>
public sealed partial class JsConverters
{
    public readonly IJsConverter<Color> ColorConverter = new ColorJsConverter();
    public readonly IJsConverter<ColorKey> GradientColorConverter = new GradientColorConverter();
    public readonly IJsConverter<AlphaKey> GradientAlphaConverter = new GradientAlphaConverter();
    public readonly IJsConverter<IReadOnlyList<ColorKey>> GradientColorArrayConverter = ArrayOf(
        new GradientColorConverter()
    );
    public readonly IJsConverter<IReadOnlyList<AlphaKey>> GradientAlphaArrayConverter = ArrayOf(
        new GradientAlphaConverter()
    );
    public readonly IJsConverter<Gradient> GradientConverter = new GradientConverter();
    public readonly IJsConverter<LabelJsModel> LabelModelConverter = new LabelModelJsConverter();
    public readonly IJsConverter<PlaceholderModel> PlaceholderConvertor = new PlaceholderJsConverter();
    public readonly IJsConverter<PlaceholderModel[]> PlaceholdersConvertor = ArrayOf(new PlaceholderJsConverter());
    public readonly IJsConverter<LabelWithPlaceholderModel> LabelWithPlaceholderConverter =
        new LabelWithPlaceholderJsConverter();

    static JsConverter<T> Of<T>(Func<JsValue, T> read) => new(read);

    static ArrayJsConverter<T> ArrayOf<T>(IJsConverter<T> element) => new(element);

    /// <summary>Converts an object whose property names are ids or levels.</summary>
    static DictionaryJsConverter<int, T> ByNumber<T>(IJsConverter<T> value) =>
        new(name => int.Parse(name), value.Convert);

    static DictionaryJsConverter<string, T> ByName<T>(Func<JsValue, T> read) => new(name => name, read);
}

public sealed class GradientColorConverter() : JsConverter<ColorKey>(Read)
{
    internal static ColorKey Read(JsValue value) => new(value["color"].AsColorOrClear(), value["position"].AsFloat());
}

public sealed class GradientAlphaConverter() : JsConverter<AlphaKey>(Read)
{
    internal static AlphaKey Read(JsValue value) => new(value["value"].AsFloat(), value["position"].AsFloat());
}

public sealed class GradientConverter() : JsConverter<Gradient>(Read)
{
    internal static Gradient Read(JsValue value) =>
        new(
            value["type"].AsInteger(),
            value["colors"].AsArrayOf(GradientColorConverter.Read),
            value["alpha"].AsOptional(keys => keys.AsArrayOf(GradientAlphaConverter.Read)) ?? []
        );
}

public sealed class LabelModelJsConverter() : JsConverter<LabelJsModel>(Read)
{
    internal static LabelJsModel Read(JsValue value) => new(value["alias"].AsString(), value["color"].AsColorOrNull());
}

public sealed class PlaceholderJsConverter() : JsConverter<PlaceholderModel>(Read)
{
    internal static PlaceholderModel Read(JsValue value) =>
        new(value["Value"].AsStringOrDefault(), (TextInsertionType)value["Type"].AsInteger());
}

public sealed class LabelWithPlaceholderJsConverter() : JsConverter<LabelWithPlaceholderModel>(Read)
{
    internal static LabelWithPlaceholderModel Read(JsValue value) =>
        new(
            value["value"].AsString(),
            value["isAlias"].AsBoolean(),
            value["placeholders"].AsConverted(list => list.AsArrayOf(PlaceholderJsConverter.Read))
        );
}

public sealed class ColorJsConverter() : JsConverter<Color>(value => value.AsColorOrClear());

/// <summary>Converts the number of a menu screen. Anything else gives the lobby.</summary>
public sealed class ModuleNamesJsConverter()
    : JsConverter<ModuleName>(value => value.AsEnumOrDefault(ModuleName.Lobby));
