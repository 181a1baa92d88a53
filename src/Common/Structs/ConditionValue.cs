namespace Pexa.Common.Structs;

/// <summary>The authored half of a condition: a threshold, how a measurement is held against it, and where the
/// condition's own preset lies among those of its machine.</summary>
public readonly struct ConditionValue(float value, CompareType type, int presetIndex = -1)
{
    /// <summary>Floats nearer than this are equal; from 1 upwards that leaves exact equality.</summary>
    const float Epsilon = 1.1920929e-7f;

    readonly float _value = value;
    readonly CompareType _type = type;
    readonly int _presetIndex = presetIndex;

    public float Value => _value;
    public CompareType Type => _type;

    /// <summary>The ordering types look at the flag alone: "greater" means set, "less" means clear.</summary>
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

    /// <summary>Holds a squared length against the square of the threshold.</summary>
    public bool CompareSq(int measured) => CompareInternal(measured, (_value * _value).RoundToInt());

    /// <inheritdoc cref="CompareSq(int)"/>
    public bool CompareSq(float measured) => CompareInternal(measured, _value * _value);

    /// <summary>Equal: all tags of the threshold are there; not equal: at least one is missing.</summary>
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

    /// <summary>The condition's preset among those of its machine; false and an empty one when it has none.</summary>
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
