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

    /// <summary>Leaves out all texts but those that are known to be harmless. A text that gives access to an account or
    /// a payment may have any name, such as "Data".</summary>
    sealed class WithoutSecrets : DefaultContractResolver
    {
        static readonly HashSet<string> Harmless =
        [
            "AbTag",
            "AttackType",
            "BattleId",
            "Cmd",
            "ConfigVersion",
            "Country",
            "CountryCode",
            "Currency",
            "Description",
            "DeviceInfo",
            "DeviceModelName",
            "DeviceSettings",
            "DisplayName",
            "ErrorMessage",
            "ExtData",
            "Key",
            "Language",
            "Level",
            "Map",
            "MatchId",
            "Message",
            "Name",
            "NewName",
            "PickupType",
            "PlatformName",
            "PlayerName",
            "ProductId",
            "Queue",
            "QueueName",
            "Reason",
            "Region",
            "RegionId",
            "SeriesType",
            "Settings",
            "State",
            "Status",
            "UserSettings",
            "Version",
            "VersionFull",
        ];

        protected override JsonProperty CreateProperty(MemberInfo member, MemberSerialization memberSerialization)
        {
            var property = base.CreateProperty(member, memberSerialization);
            var type = property.PropertyType;
            var holdsText =
                typeof(IEnumerable<char>).IsAssignableFrom(type)
                || typeof(IEnumerable<byte>).IsAssignableFrom(type)
                || typeof(IEnumerable<string>).IsAssignableFrom(type)
                || typeof(IDictionary<string, string>).IsAssignableFrom(type);
            property.Ignored |= holdsText && !Harmless.Contains(member.Name);
            return property;
        }
    }
}
