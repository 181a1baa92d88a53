namespace Pexa.Common.Structs;

/// <summary>The authored part of a condition: a threshold, the kind of comparison, and the index of the condition's
/// preset in its machine.</summary>
public readonly struct ConditionValue(float value, CompareType type, int presetIndex = -1)
{
    /// <summary>Maximum difference of equal numbers. For numbers of 1 and above, this means exact equality.</summary>
    const float Epsilon = 1.1920929e-7f;

    readonly float _value = value;
    readonly CompareType _type = type;
    readonly int _presetIndex = presetIndex;

    public float Value => _value;
    public CompareType Type => _type;

    /// <summary>Compares a flag. The threshold only matters for "equal" and "not equal"; "greater" means that the flag
    /// is set, "less" that it isn't.</summary>
    public bool Compare(bool measured) =>
        _type switch
        {
            CompareType.Equal => measured == _value > 0.5f,
            CompareType.NotEqual => measured != _value > 0.5f,
            CompareType.Greater or CompareType.GreaterOrEqual => measured,
            CompareType.Less or CompareType.LessOrEqual => !measured,
            _ => throw UnknownType,
        };

    public bool Compare(int measured) => CompareInternal(measured, _value.RoundToInt());

    public bool Compare(float measured) => CompareInternal(measured, _value);

    /// <summary>Compares a squared length with the square of the threshold.</summary>
    public bool CompareSq(int measured) => CompareInternal(measured, (_value * _value).RoundToInt());

    /// <inheritdoc cref="CompareSq(int)"/>
    public bool CompareSq(float measured) => CompareInternal(measured, _value * _value);

    /// <summary>Compares tags. "Equal" means that all tags of the threshold are set, "not equal" that at least one is
    /// missing.</summary>
    public bool CompareBitMask(byte tags)
    {
        var missing = (byte)(_value.RoundToInt() & ~tags);
        return _type switch
        {
            CompareType.Equal => missing == 0,
            CompareType.NotEqual => missing != 0,
            _ => throw UnknownType,
        };
    }

    /// <summary>Gets the condition's preset from the presets of its machine. Returns false if it has none.</summary>
    public bool TryGetValue<T>(object[] presets, out T preset)
        where T : struct
    {
        preset = _presetIndex >= 0 ? (T)presets[_presetIndex] : default;
        return _presetIndex >= 0;
    }

    bool CompareInternal(int v, int r) =>
        _type switch
        {
            CompareType.Equal => v == r,
            CompareType.NotEqual => v != r,
            CompareType.Greater => v > r,
            CompareType.GreaterOrEqual => v >= r,
            CompareType.Less => v < r,
            CompareType.LessOrEqual => v <= r,
            _ => throw UnknownType,
        };

    bool CompareInternal(float v, float r) =>
        _type switch
        {
            CompareType.Equal => MathF.Abs(v - r) < Epsilon,
            CompareType.NotEqual => !(MathF.Abs(v - r) < Epsilon),
            CompareType.Greater => v > r,
            CompareType.GreaterOrEqual => v >= r,
            CompareType.Less => v < r,
            CompareType.LessOrEqual => v <= r,
            _ => throw UnknownType,
        };

    static ArgumentOutOfRangeException UnknownType => new();
}
