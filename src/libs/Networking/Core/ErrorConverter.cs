/*
 * Translates between numeric error codes and the enum member names that stand for them. A derived
 * class supplies the enums through Types, the code-to-name table is built from them on first use,
 * and the reverse table is built from that one.
 */
namespace Kestro.Networking;

public interface IErrorConverter
{
    string ErrorCodeToString(int code);
    int StringToErrorCode(string error);
}

/// <summary>Converts error codes to names and back. The codes come from several enums that use different numbers; 0
/// always means that there is no error.</summary>
public abstract class ErrorConverter : IErrorConverter
{
    Dictionary<int, string>? _errorsDict;
    Dictionary<string, int>? _stringToIntErrors;

    public abstract IReadOnlyList<Type> Types { get; }

    /// <summary>
    /// Unboxing to int needs enums based on int. A nonzero code found twice, even as an alias,
    /// makes ToDictionary throw.
    /// </summary>
    Dictionary<int, string> Names =>
        _errorsDict ??= Types
            .SelectMany(type => Enum.GetNames(type).Select(name => (Code: (int)Enum.Parse(type, name), Name: name)))
            .Where(error => error.Code != 0)
            .ToDictionary(error => error.Code, error => error.Name);

    public virtual string ErrorCodeToString(int code)
    {
        if (code == 0)
            return "";
        if (Names.TryGetValue(code, out var name))
            return name;
        Log.Error($"Alias not found for error {code}");
        return "";
    }

    public virtual int StringToErrorCode(string error)
    {
        // Two enums sharing a name under different codes would throw here.
        _stringToIntErrors ??= Names.ToDictionary(error => error.Value, error => error.Key);
        if (_stringToIntErrors.TryGetValue(error, out var code))
            return code;
        Log.Error($"Error not found ({error})");
        return 0;
    }
}
