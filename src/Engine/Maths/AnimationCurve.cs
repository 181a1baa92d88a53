using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Engine.Maths;

[Flags]
public enum WeightedMode { None, In, Out, Both }

/// <summary>A point of a curve with the slopes on both sides. An infinite slope makes a step. The weights say how far the
/// slope reaches into the neighbouring span; they apply where the mode says so, and a third does elsewhere.</summary>
public readonly record struct Keyframe(float Time, float Value, float InTangent = 0, float OutTangent = 0)
{
    public float InWeight { get; init; } = 1 / 3f;
    public float OutWeight { get; init; } = 1 / 3f;
    public WeightedMode WeightedMode { get; init; }
}

/// <summary>A curve as it is authored. In files: a list of keys, each an object or, shorter, [time, value],
/// [time, value, slope] or [time, value, slope in, slope out]. Keys without slopes are joined smoothly and never overshoot;
/// two of them make a straight line. A single number is a constant.</summary>
[JsonConverter(typeof(AnimationCurveConverter))]
public sealed record AnimationCurve(Keyframe[] Keys)
{
    public static AnimationCurve Linear(float fromTime, float fromValue, float toTime, float toValue) =>
        Smooth([(fromTime, fromValue), (toTime, toValue)]);

    public static AnimationCurve Constant(float value) => new([new Keyframe(0, value)]);

    public static AnimationCurve Smooth(params (float Time, float Value)[] points)
    {
        var keys = new Keyframe[points.Length];
        for (var i = 0; i < keys.Length; i++)
        {
            var slope = SmoothSlope(points, i);
            keys[i] = new Keyframe(points[i].Time, points[i].Value, slope, slope);
        }
        return new AnimationCurve(keys);
    }

    internal static float SmoothSlope((float Time, float Value)[] points, int i)
    {
        var before = i > 0 ? Slope(points[i - 1], points[i]) : (float?)null;
        var after = i < points.Length - 1 ? Slope(points[i], points[i + 1]) : (float?)null;
        if (before is not { } left) return after ?? 0;
        if (after is not { } right) return left;

        // The harmonic mean keeps a rising curve rising; at a peak the slope is flat.
        return left * right <= 0 ? 0 : 2 * left * right / (left + right);
    }

    static float Slope((float Time, float Value) a, (float Time, float Value) b) =>
        b.Time > a.Time ? (b.Value - a.Value) / (b.Time - a.Time) : 0;
}

sealed class AnimationCurveConverter : JsonConverter<AnimationCurve>
{
    public override AnimationCurve ReadJson(JsonReader reader, Type type, AnimationCurve? old, bool exists, JsonSerializer serializer)
    {
        var token = JToken.Load(reader);
        if (token.Type is JTokenType.Integer or JTokenType.Float) return AnimationCurve.Constant((float)token);
        if (token is not JArray list) throw Wrong("a curve is a number or a list of keys");
        var points = list.Select(key => key is JArray { Count: >= 2 } pair ? ((float)pair[0], (float)pair[1])
            : key is JObject ? ((float?)key["Time"] ?? 0, (float?)key["Value"] ?? 0) : throw Wrong("a key is [time, value] or an object")).ToArray();
        var keys = list.Select((key, i) =>
        {
            if (key is JObject) return key.ToObject<Keyframe>(serializer);
            var slopes = key.Skip(2).Select(slope => (float)slope).DefaultIfEmpty(AnimationCurve.SmoothSlope(points, i)).ToArray();
            return new Keyframe(points[i].Item1, points[i].Item2, slopes[0], slopes[^1]);
        }).ToArray();
        for (var i = 1; i < keys.Length; i++)
            if (keys[i].Time < keys[i - 1].Time) throw Wrong($"the keys go back in time at {keys[i].Time}");
        return new AnimationCurve(keys);

        JsonSerializationException Wrong(string message) => new(message, reader.Path, (token as IJsonLineInfo).LineNumber, (token as IJsonLineInfo).LinePosition, null);
    }

    public override void WriteJson(JsonWriter writer, AnimationCurve? value, JsonSerializer serializer) =>
        serializer.Serialize(writer, value?.Keys);
}
