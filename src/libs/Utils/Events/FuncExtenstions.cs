/*
 * Raises events whose subscribers return a value. Each InvokeSafe overload binds its arguments in
 * a lambda and leaves the loop, the error handling and the choice of the result to
 * InvokeAllDelegatesSafe.
 */
namespace Kestro.Utils;

/// <summary>Calls all subscribers and returns the result of the last one that didn't throw. Exceptions are
/// logged.</summary>
public static class FuncExtenstions
{
    public static TResult? InvokeSafe<TResult>(this Func<TResult>? list) =>
        list.InvokeAllDelegatesSafe(subscriber => subscriber());

    public static TResult? InvokeSafe<T, TResult>(this Func<T, TResult>? list, T value) =>
        list.InvokeAllDelegatesSafe(subscriber => subscriber(value));

    public static TResult? InvokeSafe<T1, T2, TResult>(this Func<T1, T2, TResult>? list, T1 first, T2 second) =>
        list.InvokeAllDelegatesSafe(subscriber => subscriber(first, second));

    public static TResult? InvokeSafe<T1, T2, T3, TResult>(
        this Func<T1, T2, T3, TResult>? list,
        T1 first,
        T2 second,
        T3 third
    ) => list.InvokeAllDelegatesSafe(subscriber => subscriber(first, second, third));

    public static TResult? InvokeAllDelegatesSafe<TFunc, TResult>(this TFunc? list, Func<TFunc, TResult> invoker)
        where TFunc : Delegate
    {
        // This is returned if the list is null or all subscribers throw. For a value type such as
        // int it is 0, not null, so callers can't tell it from a real 0.
        var result = default(TResult);
        foreach (var subscriber in Delegate.EnumerateInvocationList(list))
            try
            {
                // A throwing subscriber leaves the earlier result in place: 1, 2, exception gives
                // 2.
                result = invoker(subscriber);
            }
            catch (Exception error)
            {
                LogExtensions.LogEx(error);
            }
        return result;
    }

    public static bool IsNullOrEmpty<T, TResult>(this Func<T, TResult>? list) => list == null;
}
