/*
 * Builds message texts and sends them to the engine's log. The plain and coloured shortcuts share
 * With, Lines and Listing for the formatting, and the coloured ones end in Log. Inside this class,
 * the name Log means its own method, so the engine's class must be written as Engine.Hosting.Log.
 * ToColored, AddParam and AddString only return text and log nothing.
 */
using System.Globalization;
using System.Text;
using Engine.Hosting;

namespace Kestro.Utils;

/// <summary>Shortcuts for log messages: a text with an addition, names with their values, and coloured versions of
/// these.</summary>
public static class LogExtensions
{
    public static void Log(object? text, object? addition = null) => Engine.Hosting.Log.Info(With(text, addition));

    public static void LogEr(object? text, object? addition = null) => Engine.Hosting.Log.Error(With(text, addition));

    public static void LogEr<T>(IEnumerable<T> values) => Engine.Hosting.Log.Error(Lines(values));

    public static void LogEx(Exception error) => Engine.Hosting.Log.Exception(error);

    /// <summary>
    /// A null addition still leaves its brackets: "hp" with null gives "hp ()", whereas the log
    /// methods leave a null addition out.
    /// </summary>
    public static string AddParam(this object? text, object? addition) => $"{text} ({addition})";

    public static string AddString(this object? text, object? addition) => $"{text}{addition}";

    /// <summary>Logs names with their values. The names are separated by commas; a name without a value gets a
    /// dash.</summary>
    public static void LogF(string? names, params object?[] values) =>
        Log(Listing(names, values, "", (name, value) => $"{name}: {value}"));

    /// <summary>
    /// The color is put into the tag as it is. With empty names, the values are logged without
    /// colour and without the leading $.
    /// </summary>
    public static void ColorLogF(string? names, string color, params object?[] values) =>
        Log(Listing(names, values, "$", (name, value) => $"<color={color}><b>{name}</b></color>: <b>{value}</b>"));

    /// <summary>
    /// The array is handed on as it is, so its elements remain separate values.
    /// </summary>
    public static void CLogF(string? names, params object?[] values) => ColorLogF(names, "green", values);

    public static void CLogBlueF(string? names, params object?[] values) => ColorLogF(names, "blue", values);

    public static void CLogRedF(string? names, params object?[] values) => ColorLogF(names, "red", values);

    /// <summary>
    /// The addition stays outside the tags, so only the text is coloured.
    /// </summary>
    public static void ColorLog(object? text, string color, object? addition = null) =>
        Log($"$<color={color}><b>{text}</b></color>", addition);

    public static void CLog(object? text, object? addition = null) => ColorLog(text, "green", addition);

    public static void CLogBlue(object? text, object? addition = null) => ColorLog(text, "blue", addition);

    public static void CLogRed(object? text, object? addition = null) => ColorLog(text, "red", addition);

    /// <summary>
    /// Fewer values than the placeholders need make string.Format throw before anything is logged.
    /// </summary>
    public static void CLogFormat(string format, params object?[] values) => CLog(string.Format(format, values));

    /// <summary>
    /// The code goes after a #, so pass it without one: ff0000, not #ff0000.
    /// </summary>
    public static string ToColored(this string text, string code) => $"<color=#{code}>{text}</color>";

    public static string ToColored(this int number, string code) =>
        number.ToString(CultureInfo.InvariantCulture).ToColored(code);

    /// <summary>
    /// The invariant culture keeps the decimal point: 1.5 doesn't become 1,5 where the system uses
    /// decimal commas.
    /// </summary>
    public static string ToColored(this float number, string code) =>
        number.ToString(CultureInfo.InvariantCulture).ToColored(code);

    /// <summary>
    /// The lines are joined into one message, hence one log call.
    /// </summary>
    public static void Print(IEnumerable<string> lines, LogLevel type) => Print(Lines(lines), type);

    /// <summary>Logs a message with the given level. Assertions are ignored.</summary>
    public static void Print(string message, LogLevel type)
    {
        // LogEx needs an exception object. This one is created but not thrown, so it has no stack
        // trace of its own.
        if (type == LogLevel.Exception)
            LogEx(new Exception(message));
        else if (type != LogLevel.Assert)
            Engine.Hosting.Log.Write(type, message, null, null);
    }

    /// <summary>Logs a message with a stack trace. The trace is added to the text if the log doesn't record one for
    /// infos.</summary>
    public static void LogFormatExtractStacktrace(string format, params object?[] values) =>
        Log(
            string.Format(format, values)
                + (
                    Engine.Hosting.Log.GetStackTrace(LogLevel.Info) == StackTraceMode.None
                        ? $"\n{Environment.StackTrace}"
                        : ""
                )
        );

    /// <summary>
    /// A null addition adds nothing, but an empty one still leaves the colon.
    /// </summary>
    static string With(object? text, object? addition) => addition == null ? $"{text}" : $"{text}: {addition}";

    static string Lines<T>(IEnumerable<T> values)
    {
        var text = new StringBuilder();
        foreach (var value in values)
            text.Append(value).AppendLine();
        return text.ToString();
    }

    /// <summary>
    /// Names and values are matched by position: "x,y" with the single value 1 gives "x: 1, y: -"
    /// in LogF. Surplus values are dropped, and spaces after the commas stay in the names.
    /// </summary>
    static string Listing(string? names, object?[] values, string start, Func<string, object?, string> item) =>
        string.IsNullOrEmpty(names)
            ? string.Join(", ", values)
            : start
                + string.Join(
                    ", ",
                    names.Split(',').Select((name, i) => item(name, i < values.Length ? values[i] : "-"))
                );
}
