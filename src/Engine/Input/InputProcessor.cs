/*
 * Parses a comma-separated list of processors and applies them to control values one at a time.
 * Parse cuts the text into names and settings, the constructor turns each into a kind and two
 * numbers, and Apply only calculates.
 */
using System.Globalization;
using System.Numerics;
using Engine.Content;

namespace Engine.Input;

/// <summary>Changes the value of a control, as described by a text such as
/// "StickDeadzone(min=0.125,max=0.925)".</summary>
readonly struct InputProcessor
{
    enum Kind : byte
    {
        StickDeadzone,
        ScaleVector2,
        InvertVector2,
        Scale,
    }

    const float DefaultMin = 0.125f,
        DefaultMax = 0.925f;

    readonly Kind kind;
    /// <summary>
    /// Their meaning depends on kind: minimum and maximum, factors for X and Y, or a single factor
    /// in a.
    /// </summary>
    readonly float a,
        b;

    InputProcessor(string name, Dictionary<string, string> values)
    {
        if (!Enum.TryParse(name, out kind))
            throw new FormatException(
                $"There is no input processor '{name}'." + Nearest.Hint(name, Enum.GetNames<Kind>())
            );
        (a, b) = kind switch
        {
            Kind.StickDeadzone => (Number("min", DefaultMin), Number("max", DefaultMax)),
            Kind.ScaleVector2 => (Number("x", 1), Number("y", 1)),
            Kind.InvertVector2 => (Sign("invertX"), Sign("invertY")),
            _ => (Number("factor", 1), 0),
        };

        float Number(string key, float otherwise) =>
            values.TryGetValue(key, out var text)
                ? float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture)
                : otherwise;
        // Inverts unless told otherwise: a missing key gives -1, and only "false" gives 1.
        float Sign(string key) => !values.TryGetValue(key, out var text) || bool.Parse(text) ? -1 : 1;
    }

    public static InputProcessor[] Parse(string text)
    {
        var found = new List<InputProcessor>();
        while (text.Length > 0)
        {
            var open = text.IndexOf('(');
            var comma = text.IndexOf(',');
            // A bracket belongs to the first processor only if no comma precedes it. In
            // "InvertVector2,Scale(factor=2)" the comma comes first, so InvertVector2 has no
            // values and the bracket is left for the next round.
            var hasValues = open >= 0 && (comma < 0 || open < comma);
            var end =
                hasValues ? text.IndexOf(')') + 1
                : comma < 0 ? text.Length
                : comma;
            if (end == 0)
                throw new FormatException($"'{text}' lacks its ')'.");
            var values = hasValues
                ? text[(open + 1)..(end - 1)]
                    .Split(',', StringSplitOptions.RemoveEmptyEntries)
                    .Select(pair => pair.Split('='))
                    .ToDictionary(pair => pair[0].Trim(), pair => pair[1].Trim())
                : [];
            found.Add(new InputProcessor(text[..(hasValues ? open : end)].Trim(), values));
            text = text[end..].TrimStart(',', ' ');
        }
        return [.. found];
    }

    public Vector2 Apply(Vector2 value)
    {
        switch (kind)
        {
            case Kind.ScaleVector2 or Kind.InvertVector2:
                return value * new Vector2(a, b);
            case Kind.Scale:
                return value * a;
        }
        // Rescales the length between a and b to 0 to 1 and keeps the direction. With the
        // defaults, length 0.525 becomes (0.525 - 0.125) / 0.8 = 0.5, and from 0.925 on it is 1.
        var length = value.Length();
        return length <= a ? Vector2.Zero : value / length * Math.Min(1, (length - a) / (b - a));
    }
}
