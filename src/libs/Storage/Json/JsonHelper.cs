using System.Buffers;
using System.Reflection;
using Engine.Hosting;
using Kestro.Utils;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Newtonsoft.Json.Serialization;

namespace Kestro.Json;

public static class JsonHelper
{
    /// <summary>Parses a JSON object without converting texts that look like dates.</summary>
    public static JObject ParseVerbatim(string text)
    {
        using var reader = new JsonTextReader(new StringReader(text)) { DateParseHandling = DateParseHandling.None };
        var data = JObject.Load(reader);
        return reader.Read() ? throw new JsonReaderException("There is more behind the object.") : data;
    }

    /// <summary>Parses a JSON object. An invalid text is logged and gives an empty object.</summary>
    public static JObject ParseSafe(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return [];
        try
        {
            return ParseVerbatim(text);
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
    static readonly JsonSerializerSettings Lenient = new()
    {
        ReferenceLoopHandling = ReferenceLoopHandling.Ignore,
        ContractResolver = new WithoutSecrets(),
    };

    /// <summary>Returns the full type name and the content of an object for the log, without values that could give
    /// access to an account or a payment. It never throws.</summary>
    public static string ToDebugJson(this object? value, Formatting formatting = Formatting.None)
    {
        if (value == null)
            return "";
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

    sealed class WithoutSecrets : DefaultContractResolver
    {
        static readonly SearchValues<string> Secret = SearchValues.Create(
            ["token", "secret", "password", "receipt", "confirmationUrl"],
            StringComparison.OrdinalIgnoreCase
        );

        protected override JsonProperty CreateProperty(MemberInfo member, MemberSerialization memberSerialization)
        {
            var property = base.CreateProperty(member, memberSerialization);

            // A login is secret too, since a device needs nothing else to log in.
            var isSecret =
                member.Name == "Login" || $"{member.DeclaringType?.Name}.{member.Name}".AsSpan().ContainsAny(Secret);
            var holdsText =
                property.PropertyType == typeof(string)
                || typeof(IDictionary<string, string>).IsAssignableFrom(property.PropertyType);
            property.Ignored |= holdsText && isSecret;
            return property;
        }
    }
}
