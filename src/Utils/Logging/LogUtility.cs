using Engine.Entities;
using Engine.Hosting;
using Engine.Scenes;

namespace Pexa.Utils.Logging;

/// <summary>Logs messages and creates exceptions that begin with their source: a holder, which can be any object, and
/// optionally a member. A target is the scene behaviour that the message refers to.</summary>
public static class LogUtility
{
    public static void Message(object? holder, string message, SceneBehaviour? target = null) =>
        Log.Info(Text(holder, message), target);

    public static void Message(object? holder, object? member, string message, SceneBehaviour? target = null) =>
        Log.Info(Text(holder, member, message), target);

    public static void Message(SceneBehaviour target, string message) => Log.Info(Text(target, message), target);

    public static void Warning(object? holder, string message, SceneBehaviour? target = null) =>
        Log.Warning(Text(holder, message), target);

    public static void Warning(object? holder, object? member, string message, SceneBehaviour? target = null) =>
        Log.Warning(Text(holder, member, message), target);

    public static void Warning(SceneBehaviour target, string message) => Log.Warning(Text(target, message), target);

    public static void Error(object? holder, string message, SceneBehaviour? target = null) =>
        Log.Error(Text(holder, message), target);

    public static void Error(object? holder, object? member, string message, SceneBehaviour? target = null) =>
        Log.Error(Text(holder, member, message), target);

    public static void Error(SceneBehaviour target, string message) => Log.Error(Text(target, message), target);

    /// <summary>Creates an exception; the caller must throw it.</summary>
    public static ApplicationException Throw(object? holder, string message, Exception? inner = null) =>
        new(Text(holder, message), inner);

    /// <inheritdoc cref="Throw(object, string, Exception)"/>
    public static ApplicationException Throw(object? holder, object? member, string message, Exception? inner = null) =>
        new(Text(holder, member, message), inner);

    /// <summary>Creates an exception of a type whose constructor takes a text and optionally an inner
    /// exception.</summary>
    public static T Throw<T>(object? holder, string message, Exception? inner = null)
        where T : Exception => Make<T>(Text(holder, message), inner);

    /// <inheritdoc cref="Throw{T}(object, string, Exception)"/>
    public static T Throw<T>(object? holder, object? member, string message, Exception? inner = null)
        where T : Exception => Make<T>(Text(holder, member, message), inner);

    public static FixedString64 ToLog(this Entity entity) => entity.ToString();

    static T Make<T>(string text, Exception? inner)
        where T : Exception =>
        (T)
            (
                inner == null
                    ? Activator.CreateInstance(typeof(T), text)
                    : Activator.CreateInstance(typeof(T), text, inner)
            )!;

    static string Text(object? holder, string message) => $"<b>[{holder}]</b>: {message}";

    static string Text(object? holder, object? member, string message) => $"<b>[{holder}.{member}]</b>: {message}";

    static string Text(SceneBehaviour target, string message) =>
        Text(target.Object.Name, target.GetType().Name, message);
}
