using System.Numerics;
using Engine.Rendering;
using JSBridge;
using JsTools;
using Kestro.Utils;
using Pexa.Meta.Models;
using Pexa.Meta.Models.Profile;
using AlphaKey = Engine.UI.Gradient.AlphaKey;
using ColorKey = Engine.UI.Gradient.ColorKey;

namespace Pexa.Platform.Js.Converters;

/// <summary>A converter for each model that the rules deliver, one file a feature. The <c>Read</c> functions are the shapes of the rules'
/// answers: property names are spelt exactly as the scripts must write them. A property read with <c>AsConverted</c> may be null, but must
/// not be missing; one read with <c>AsOptional</c> may be either.</summary>
public sealed partial class JsConverters
{
    public readonly IJsConverter<Color> ColorConverter = Of(JsExtensions.AsColorOrClear);
    public readonly IJsConverter<ColorKey> GradientColorConverter = Of(ReadColorKey);
    public readonly IJsConverter<AlphaKey> GradientAlphaConverter = Of(ReadAlphaKey);
    public readonly IJsConverter<IReadOnlyList<ColorKey>> GradientColorArrayConverter = ArrayOf(ReadColorKey);
    public readonly IJsConverter<IReadOnlyList<AlphaKey>> GradientAlphaArrayConverter = ArrayOf(ReadAlphaKey);
    public readonly IJsConverter<Gradient> GradientConverter = Of(ReadGradient);
    public readonly IJsConverter<LabelJsModel> LabelModelConverter = Of(ReadLabel);
    public readonly IJsConverter<PlaceholderModel> PlaceholderConvertor = Of(ReadPlaceholder);
    public readonly IJsConverter<PlaceholderModel[]> PlaceholdersConvertor = ArrayOf(ReadPlaceholder);
    public readonly IJsConverter<LabelWithPlaceholderModel> LabelWithPlaceholderConverter = Of(
        ReadLabelWithPlaceholders
    );

    static JsConverter<T> Of<T>(Func<JsValue, T> read) => new(read);

    static JsConverter<T[]> ArrayOf<T>(Func<JsValue, T> read) => new(value => value.AsArrayOf(read));

    /// <summary>For an object whose property names are ids or levels.</summary>
    static DictionaryJsConverter<int, T> ByNumber<T>(Func<JsValue, T> read) => new(name => int.Parse(name), read);

    static DictionaryJsConverter<string, T> ByName<T>(Func<JsValue, T> read) => new(name => name, read);

    /// <summary>Fails on a fraction or a word, where <see cref="JsValue.AsInteger"/> would round or give 0.</summary>
    static int ReadWholeNumber(JsValue value) => value.ToString().AsInt();

    static int[] ReadInts(JsValue value) => CommonJsConverters.IntArray.Convert(value);

    static string ReadString(JsValue value) => value.AsString();

    static Vector2? ReadPixels(JsValue value) => new(value["x"].AsInteger(), value["y"].AsInteger());

    static ColorKey ReadColorKey(JsValue value) => new(value["color"].AsColorOrClear(), value["position"].AsFloat());

    static AlphaKey ReadAlphaKey(JsValue value) => new(value["value"].AsFloat(), value["position"].AsFloat());

    static Gradient ReadGradient(JsValue value) =>
        new(
            value["type"].AsInteger(),
            value["colors"].AsArrayOf(ReadColorKey),
            value["alpha"].AsOptional(keys => keys.AsArrayOf(ReadAlphaKey)) ?? []
        );

    static LabelJsModel ReadLabel(JsValue value) => new(value["alias"].AsString(), value["color"].AsColorOrNull());

    static PlaceholderModel ReadPlaceholder(JsValue value) =>
        new(value["Value"].AsStringOrDefault(), (TextInsertionType)value["Type"].AsInteger());

    static LabelWithPlaceholderModel ReadLabelWithPlaceholders(JsValue value) =>
        new(
            value["value"].AsString(),
            value["isAlias"].AsBoolean(),
            value["placeholders"].AsConverted(list => list.AsArrayOf(ReadPlaceholder))
        );
}
