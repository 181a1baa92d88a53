using Engine.Hosting;
using Kestro.Utils;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Kestro.Json;

public static class JsonHelper
{
    /// <summary>An empty object for whatever is none; a mistake is logged.</summary>
    public static JObject ParseSafe(string? text)
    {
        if (string.IsNullOrEmpty(text)) return [];
        try
        {
            return JObject.Parse(text);
        }
        catch (Exception error)
        {
            LogExtensions.LogEx(error);
            return [];
        }
    }
}

public static class PrintableJsonExtension
{
    static readonly JsonSerializerSettings Lenient = new() { ReferenceLoopHandling = ReferenceLoopHandling.Ignore };

    /// <summary>For the log: the full name of the type and what is in the object. Never fails.</summary>
    public static string ToDebugJson(this object? value, Formatting formatting = Formatting.None)
    {
        if (value == null) return "";
        try
        {
            return value.GetType().FullName + JsonConvert.SerializeObject(value, formatting, Lenient);
        }
        catch (Exception error)
        {
            Log.Error($"Exception while ToDebugJson: {error}");
            return "";
        }
    }
}
