/*
 * Compares handlers in pairs to find double subscriptions: equal delegates, or anonymous functions
 * from the same method and target. CompareSubscribers logs a match and returns true, upon which
 * CheckSubscribers throws, so the log entry precedes the exception.
 */
using Engine.Hosting;

namespace Kestro.Utils;

/// <summary>Throws when a handler is subscribed to an event twice.</summary>
public static class MultipleSubcribeChecker
{
    public static void CheckSubscribers(IReadOnlyList<Delegate?> handlers)
    {
        // Starting at i + 1 compares each pair once and no handler with itself. The first match
        // ends the check, so later ones aren't logged.
        for (var i = 0; i < handlers.Count; i++)
        for (var j = i + 1; j < handlers.Count; j++)
            if (CompareSubscribers(handlers[i], handlers[j]))
                throw new InvalidOperationException("MultipleSubcribeChecker is failed, see error above.");
    }

    public static bool CompareSubscribers(Delegate? a, Delegate? b)
    {
        // Null entries don't count as duplicates, even of each other.
        if (a == null || b == null)
            return false;
        if (a.Equals(b))
            Log.Error($"Multiple subscribe: {GetTargetName(a)}.{a.Method.Name}");
        else if (IsSimilarAnonymousMethods(a, b))
            Log.Error($"Check subscribe of anonymous methods from: {GetTargetName(a)}.{GetAnonymousMethodLocation(a)}");
        else
            return false;
        return true;
    }

    /// <summary>
    /// Two lambdas are separate methods even if their bodies are the same, so Equals doesn't match
    /// them; a shared target and containing method is the criterion instead. Null targets count as
    /// shared.
    /// </summary>
    public static bool IsSimilarAnonymousMethods(Delegate a, Delegate b) =>
        ReferenceEquals(a.Target, b.Target)
        && IsAnonymousMethod(a)
        && IsAnonymousMethod(b)
        && GetAnonymousMethodLocation(a) == GetAnonymousMethodLocation(b);

    public static bool IsAnonymousMethod(Delegate handler) => handler.Method.Name.Contains('<');

    /// <summary>Returns the method that contains an anonymous function. The compiler puts its name into that of the
    /// function: &lt;Outer&gt;b__0.</summary>
    public static string GetAnonymousMethodLocation(Delegate handler)
    {
        var name = handler.Method.Name;
        // For the name in the summary, start is 1 and end is 6, which gives Outer. Without an
        // opening bracket start is 0, and the method throws.
        var start = name.IndexOf('<') + 1;
        var end = name.IndexOf('>');
        return start > 0 && end > start
            ? $"{GetTargetName(handler)}.{name[start..end]}"
            : throw new ArgumentException($"Couldn't get location of method: {name}");
    }

    public static string GetTargetName(Delegate handler) => handler.Target?.GetType().Name ?? "";
}
