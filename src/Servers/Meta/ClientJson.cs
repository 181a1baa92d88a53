using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pexa.Servers;

/// <summary>Reads JSON that a client has sent. Malformed text and values of an unexpected type count as
/// missing.</summary>
static class ClientJson
{
    static readonly JsonSerializerSettings Settings = new() { DateParseHandling = DateParseHandling.None };

    public static JObject? Parse(string text)
    {
        try
        {
            return JsonConvert.DeserializeObject<JToken>(text, Settings) as JObject;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public static string? Text(this JObject owner, string name) => (owner[name] as JValue)?.Value as string;
}
