using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pexa.Utils.Animator;

/// <summary>Reads and writes curves in authored files. A curve is a number, for a constant, or a list of keys. A key is
/// [time, value], [time, value, slope], [time, value, slope in, slope out] or an object with the members of
/// <see cref="CurveKey"/>. Keys without a slope are joined smoothly.</summary>
public sealed class CurveJson : JsonConverter<BlobAnimationCurve>
{
    public override BlobAnimationCurve ReadJson(
        JsonReader reader,
        Type type,
        BlobAnimationCurve old,
        bool exists,
        JsonSerializer serializer
    )
    {
        var lineInfo = reader as IJsonLineInfo;
        var line = lineInfo?.LineNumber ?? 0;
        var column = lineInfo?.LinePosition ?? 0;
        var path = reader.Path;
        var token = JToken.Load(reader);
        if (token.Type == JTokenType.Null)
            return default;
        if (token.Type is JTokenType.Integer or JTokenType.Float)
            return BlobAnimationCurve.Constant((float)token);
        if (token is not JArray list || list.Any(key => key is not (JObject or JArray { Count: >= 2 and <= 4 })))
            throw Wrong("A curve is a number or a list of keys like [time, value].");

        var points = list.Select(key =>
                key is JArray ? ((float)key[0]!, (float)key[1]!) : ((float?)key["Time"] ?? 0, (float?)key["Value"] ?? 0)
            )
            .ToArray();
        for (var i = 1; i < points.Length; i++)
            if (points[i].Item1 < points[i - 1].Item1)
                throw Wrong($"The curve's key at {points[i].Item1} comes after one at {points[i - 1].Item1}.");
        return new BlobAnimationCurve([
            .. list.Select(
                (key, i) =>
                {
                    if (key is JObject)
                        return key.ToObject<CurveKey>(serializer);
                    var count = ((JArray)key).Count;
                    var slope = count > 2 ? (float)key[2]! : BlobAnimationCurve.SmoothSlope(points, i);
                    return new CurveKey(points[i].Item1, points[i].Item2, slope, count > 3 ? (float)key[3]! : slope);
                }
            ),
        ]);

        JsonSerializationException Wrong(string message) => new(message, path, line, column, null);
    }

    public override void WriteJson(JsonWriter writer, BlobAnimationCurve value, JsonSerializer serializer) =>
        serializer.Serialize(writer, value.Keys.ToArray());
}
