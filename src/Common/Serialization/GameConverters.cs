using Engine.Content;
using Engine.Physics;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Pexa.Common.Enums;
using Pexa.Common.Structs;

namespace Pexa.Common.Serialization;

/// <summary>How the game's own small types are written in authored files: designer enums and physics categories by name,
/// several with a bar between them; intervals as [from, to].</summary>
public static class GameConverters
{
    public static JsonConverter[] For(EnumNamesBlob names) =>
    [
        new DesignerEnumConverter(names),
        ContentConverters.For(token => new PhysicsCategoryTags((uint)Flags<EngineConstants.PhysicsEnum>(token))),
        ContentConverters.For(token => token is JArray { Count: 2 } ends
            ? new Interval((float)ends[0], (float)ends[1])
            : new Interval(token.Type is JTokenType.Integer or JTokenType.Float ? (float)token : throw new FormatException("[from, to] is expected here."))),
    ];

    static T Flags<T>(JToken token) where T : struct, Enum
    {
        var sum = 0L;
        foreach (var name in ContentConverters.Text(token).Split('|', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            sum |= Enum.TryParse<T>(name, out var value) ? Convert.ToInt64(value)
                : throw new FormatException($"there is no category '{name}'.{Nearest.Hint(name, Enum.GetNames<T>())}");
        return (T)Enum.ToObject(typeof(T), sum);
    }
}
