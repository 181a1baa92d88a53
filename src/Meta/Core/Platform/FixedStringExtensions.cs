using Engine.Entities;

namespace Pexa.Meta.Platform;

/// <summary>Formats numbers and times as short texts for labels.</summary>
public static class FixedStringExtensions
{
    public static void AppendSpace(this ref FixedString32 value) => value = $"{value} ";

    /// <summary>Appends the progress, such as "3 / 10". Without a maximum, only the current value is
    /// appended.</summary>
    public static void SetProgress(this ref FixedString32 value, float currentValue, float maxValue) =>
        value = maxValue > 0 ? $"{value}{currentValue} / {maxValue}" : $"{value}{currentValue}";

    public static FixedString32 CreateProgress(float currentValue, float maxValue)
    {
        FixedString32 text = default;
        text.SetProgress(currentValue, maxValue);
        return text;
    }

    public static void SetTime(this ref FixedString32 value, DateTime time) => value = $"{time:HH:mm:ss:fff}";

    public static FixedString32 ToFixedString(this long value) => $"{value}";

    public static FixedString32 ToFixedString(this int value) => $"{value}";

    public static FixedString32 ToFixedString(this int value, char additionalSign) => $"{additionalSign}{value}";
}
