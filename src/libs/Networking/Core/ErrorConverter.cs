namespace Kestro.Networking;

public interface IErrorConverter
{
    string ErrorCodeToString(int code);
    int StringToErrorCode(string error);
}

/// <summary>Names for the error codes of several enumerations, which share one space of numbers. 0 is no error in any
/// of them.</summary>
public abstract class ErrorConverter : IErrorConverter
{
    Dictionary<int, string>? _errorsDict;
    Dictionary<string, int>? _stringToIntErrors;

    public abstract IReadOnlyList<Type> Types { get; }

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
        _stringToIntErrors ??= Names.ToDictionary(one => one.Value, one => one.Key);
        if (_stringToIntErrors.TryGetValue(error, out var code))
            return code;
        Log.Error($"Error not found ({error})");
        return 0;
    }
}
