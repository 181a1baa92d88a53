using Engine.Hosting;
using JSBridge;
using JsTools;
using Kestro.Utils;
using Pexa.Meta.Models.Account;
using Pexa.Meta.Models.Analytics;
using Pexa.Meta.Models.Users;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<UserConstants> UserConstants = Of(ReadUserConstants);
    public readonly IJsConverter<UsernameRestrictions> UsernameRestrictionsConverter = Of(ReadNameRestrictions);
    public readonly IJsConverter<CensoredNickname> CensoredNickname = Of(ReadCensoredName);
    public readonly IJsConverter<AccountDeletionResult> AccountDeletionResultConverter = Of(ReadDeletion);
    public readonly IJsConverter<IReadOnlyDictionary<int, LogLevelPrototype>> LogLevels = Of(ReadLogLevels);
    public readonly IJsConverter<Dictionary<string, int>> KeyValueMapConverter = ByName(ReadWholeNumber);

    static UserConstants ReadUserConstants(JsValue value) =>
        new(value["minDisplayNameLength"].AsInteger(), value["maxDisplayNameLength"].AsInteger());

    static UsernameRestrictions ReadNameRestrictions(JsValue value) =>
        new(value["ranges"].AsArrayOf(ReadInts), value["exclude"].AsArrayOf(CommonJsConverters.Char.Convert));

    static CensoredNickname ReadCensoredName(JsValue value) =>
        new(value["verified"].AsBooleanOrDefault(), value["censuredNickname"].AsStringOrDefault());

    static AccountDeletionResult ReadDeletion(JsValue value) =>
        new(value["isDeletionAvailable"].AsBooleanOrDefault(), value["deletionDelayInDays"].AsInteger());

    /// <summary>A faulty level switches the analytics off; it does not stop the game.</summary>
    static Dictionary<int, LogLevelPrototype> ReadLogLevels(JsValue value)
    {
        using var levels = value["values"];
        if (!levels.IsObject)
            throw new JSException("Its 'values' is not an object");
        try
        {
            return levels.AsEntries((key, level) => (key.AsInt(), ReadLogLevel(level))).ToDictionary();
        }
        catch (Exception error) when (error is JSException or ArgumentException)
        {
            Log.Exception(error, "LogLevelMap has a faulty level.");
            return [];
        }
    }

    static LogLevelPrototype ReadLogLevel(JsValue value) => new(value["ID"].AsInteger(), ReadInts(value["Events"]));
}
