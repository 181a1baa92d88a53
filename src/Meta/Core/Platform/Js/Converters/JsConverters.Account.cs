/*
 * Turns the results of account rules into typed models: name limits, nickname checks, account
 * deletion and log levels. The fields of JsConverters are the entry points; each holds a converter
 * whose base class receives a static Read function. Read takes the properties by name and passes
 * them on by position, so the order of arguments must follow the model's constructor. The
 * converters hold no state of their own.
 */
using JSBridge;
using JsTools;
using static Pexa.Platform.Js.Converters.RuleShapes;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<UserConstants> UserConstants = new UserConstantsJsConverter();
    public readonly IJsConverter<UsernameRestrictions> UsernameRestrictionsConverter =
        new UsernameRestrictionsConverter();
    public readonly IJsConverter<CensoredNickname> CensoredNickname = new CensoredNicknameJsConverter();
    public readonly IJsConverter<AccountDeletionResult> AccountDeletionResultConverter =
        new AccountDeletionResultJsConverter();
    public readonly IJsConverter<IReadOnlyDictionary<int, LogLevelPrototype>> LogLevels =
        new LogLevelsPrototypeConverter();
    public readonly IJsConverter<Dictionary<string, int>> KeyValueMapConverter = ByName(ReadWholeNumber);
}

public sealed class UserConstantsJsConverter() : JsConverter<UserConstants>(Read)
{
    internal static UserConstants Read(JsValue value) =>
        new(value["minDisplayNameLength"].AsInteger(), value["maxDisplayNameLength"].AsInteger());
}

public sealed class UsernameRestrictionsConverter() : JsConverter<UsernameRestrictions>(Read)
{
    /// <summary>
    /// Null "ranges" become an empty array, so the model gets no null there; single rows may still
    /// be null, since Int2dArray keeps them.
    /// </summary>
    internal static UsernameRestrictions Read(JsValue value) =>
        new(
            CommonJsConverters.Int2dArray.Convert(value["ranges"]) ?? [],
            value["exclude"].AsArrayOf(CommonJsConverters.Char.Convert)
        );
}

public sealed class CensoredNicknameJsConverter() : JsConverter<CensoredNickname>(Read)
{
    /// <summary>
    /// The key is spelled "censuredNickname", unlike the type. Property lookup goes by exact text,
    /// so it must match the rule.
    /// </summary>
    internal static CensoredNickname Read(JsValue value) =>
        new(value["verified"].AsBooleanOrDefault(), value["censuredNickname"].AsStringOrDefault());
}

public sealed class AccountDeletionResultJsConverter() : JsConverter<AccountDeletionResult>(Read)
{
    internal static AccountDeletionResult Read(JsValue value) =>
        new(value["isDeletionAvailable"].AsBooleanOrDefault(), value["deletionDelayInDays"].AsInteger());
}

/// <summary>Converts the log levels. If one of them is faulty, the result is empty, which turns analytics off instead
/// of stopping the game.</summary>
public sealed class LogLevelsPrototypeConverter() : JsConverter<Dictionary<int, LogLevelPrototype>>(Read)
{
    internal static Dictionary<int, LogLevelPrototype> Read(JsValue value)
    {
        using var levels = value["values"];
        // This check stands outside the try on purpose of its effect: a wrong "values" reaches the
        // caller as an exception, and only faulty entries lead to the empty result.
        if (!levels.IsObject)
            throw new JSException("Its 'values' is not an object");
        try
        {
            // ToDictionary must stay inside the try. It runs through all entries before "levels"
            // is disposed, and throws ArgumentException when two names give the same number.
            return levels.AsEntries((key, level) => (key.AsInt(), ConvertPart(level))).ToDictionary();
        }
        catch (Exception error) when (error is JSException or ArgumentException)
        {
            Log.Exception(error, "LogLevelMap has a faulty level.");
            return [];
        }
    }

    static LogLevelPrototype ConvertPart(JsValue headData) =>
        new(headData["ID"].AsInteger(), ReadInts(headData["Events"]));
}
