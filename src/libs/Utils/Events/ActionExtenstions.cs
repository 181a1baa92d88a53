/*
 * Raises events by walking through a delegate's subscribers, each in its own try block, so that a
 * failure goes to Report and the loop goes on. A second family of methods calls the delegate
 * directly and lets exceptions through. The remaining helpers compare subscribers or describe them
 * as text. A null delegate counts as an event without subscribers, and raising it does nothing.
 */
using Engine.Hosting;

namespace Kestro.Utils;

/// <summary>Raises events safely: an exception of one subscriber is logged, and the others are still called, in their
/// order.</summary>
public static class ActionExtenstions
{
    public static void InvokeSafe(this Action? list)
    {
        // Enumerating null gives no subscribers, so no null check is needed. Delegates are
        // immutable: subscribing or unsubscribing during the loop changes the event, but not this
        // list.
        foreach (var subscriber in Delegate.EnumerateInvocationList(list))
            try
            {
                subscriber();
            }
            catch (Exception error)
            {
                Report(error);
            }
    }

    public static void InvokeSafe<T>(this Action<T>? list, T value)
    {
        foreach (var subscriber in Delegate.EnumerateInvocationList(list))
            try
            {
                subscriber(value);
            }
            catch (Exception error)
            {
                Report(error);
            }
    }

    public static void InvokeSafe<T1, T2>(this Action<T1, T2>? list, T1 first, T2 second)
    {
        foreach (var subscriber in Delegate.EnumerateInvocationList(list))
            try
            {
                subscriber(first, second);
            }
            catch (Exception error)
            {
                Report(error);
            }
    }

    public static void InvokeSafe<T1, T2, T3>(this Action<T1, T2, T3>? list, T1 first, T2 second, T3 third)
    {
        foreach (var subscriber in Delegate.EnumerateInvocationList(list))
            try
            {
                subscriber(first, second, third);
            }
            catch (Exception error)
            {
                Report(error);
            }
    }

    /// <summary>Raises an event without catching exceptions: the first one stops the call and reaches the
    /// caller.</summary>
    public static void InvokeUnsafeNonAlloc(this Action? list) => list?.Invoke();

    public static void InvokeUnsafeNonAlloc<T>(this Action<T>? list, T value) => list?.Invoke(value);

    public static void InvokeUnsafeNonAlloc<T1, T2>(this Action<T1, T2>? list, T1 first, T2 second) =>
        list?.Invoke(first, second);

    public static void InvokeUnsafeNonAlloc<T1, T2, T3>(this Action<T1, T2, T3>? list, T1 first, T2 second, T3 third) =>
        list?.Invoke(first, second, third);

    /// <summary>
    /// Compares the subscriber with single handlers, by target and method. A combined delegate a +
    /// b is therefore not found in the list a + b, and null is never found.
    /// </summary>
    public static bool ContainSubscriber<T>(this T? list, T? subscriber)
        where T : Delegate
    {
        foreach (var handler in Delegate.EnumerateInvocationList(list))
            if (handler.Equals(subscriber))
                return true;
        return false;
    }

    /// <summary>
    /// Removing the last subscriber turns a delegate into null, so null is the only empty state.
    /// </summary>
    public static bool IsNullOrEmpty<T>(this Action<T>? list) => list == null;

    public static string DelegatesToString(this Delegate? list) =>
        list?.GetInvocationList() is { } all
            ? $"({all.Length} total) {string.Join(", ", all.Select(one => one.Method.Name))}"
            : "(empty list)";

    /// <summary>
    /// For a combined delegate, Method is that of the last subscriber, so only this one is named.
    /// </summary>
    public static string FullMethodName(this Action? subscriber)
    {
        if (subscriber == null)
            return "null";
        // DeclaringType is null for methods that belong to no type, such as dynamic ones. The
        // exception this causes ends in "unknown".
        try
        {
            return $"{subscriber.Method.DeclaringType!.FullName}.{subscriber.Method.Name}";
        }
        catch (Exception error)
        {
            Log.Error($"Failed to get action info with error: {error.Message}");
            return "unknown";
        }
    }

    static void Report(Exception error) => Log.Error(error.ToString());
}
