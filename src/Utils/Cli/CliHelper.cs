namespace Pexa.Utils.Cli;

/// <summary>Reads command line options: a name, followed by its value as the next argument.</summary>
public static class CliHelper
{
    static string[] Arguments => Environment.GetCommandLineArgs();

    public static string? GetArg(string name, string? defaultValue = null) => GetArg(Arguments, name, defaultValue);

    public static string? GetArg(ReadOnlySpan<string> arguments, string name, string? defaultValue = null)
    {
        for (var i = 0; i < arguments.Length - 1; i++)
            if (arguments[i] == name)
                return arguments[i + 1];
        return defaultValue;
    }

    public static int GetInt(string name, int defaultValue) =>
        int.TryParse(GetArg(name), out var value) ? value : defaultValue;

    public static bool HasArg(string name) => Arguments.Contains(name);

    /// <summary>Returns the whole command line, including the program.</summary>
    public static string GetArgs() => string.Join(' ', Arguments);
}
