using System.Globalization;
using System.Numerics;
using JSBridge;
using JsTools;

namespace Pexa.Platform.Js.Converters;

/// <inheritdoc cref="JsExtensions"/>
public static class JsValueExtensions
{
    /// <summary>Converts a price that is given as a number or a text.</summary>
    public static decimal AsDecimalOrDefault(this JsValue? value, decimal defValue = 0) =>
        decimal.TryParse(value?.ToString(), NumberStyles.Any, CultureInfo.InvariantCulture, out var number)
            ? number
            : defValue;

    /// <summary>Converts a vector; null unless both x and y are given.</summary>
    public static Vector2? AsVector2OrNull(this JsValue? value) =>
        value.AsConverted(point =>
            point["x"].AsFloatOrNull() is { } x && point["y"].AsFloatOrNull() is { } y
                ? new Vector2(x, y)
                : (Vector2?)null
        );

    public static Vector2 AsVector2OrDefault(this JsValue? value) => value.AsVector2OrNull() ?? Vector2.Zero;
}
