/*
 * Declares one Get contract for each number of arguments from zero to eight, and an untyped form
 * for callers that have only objects.
 */
namespace Quorl;

/// <summary>Provides values to callers that know neither the types of the arguments nor the type of the
/// result.</summary>
public interface IProvider
{
    /// <summary>
    /// Get() passes an empty array, but Get(null) passes a null array, because C# takes the null
    /// for the array itself.
    /// </summary>
    object? Get(params object?[] args);
}

/// <summary>Provides a value on demand and hides its source.</summary>
public interface IProvider<out TResult>
{
    TResult Get();
}

/// <summary>
/// The last type parameter is the result, so IProvider&lt;string, int&gt; takes a string and
/// returns an int. Variance works for reference types only: a provider of string can serve as a
/// provider of object, but a provider of int cannot.
/// </summary>
public interface IProvider<in TArg, out TResult>
{
    TResult Get(TArg arg);
}

public interface IProvider<in TArg1, in TArg2, out TResult>
{
    TResult Get(TArg1 arg1, TArg2 arg2);
}

public interface IProvider<in TArg1, in TArg2, in TArg3, out TResult>
{
    TResult Get(TArg1 arg1, TArg2 arg2, TArg3 arg3);
}

public interface IProvider<in TArg1, in TArg2, in TArg3, in TArg4, out TResult>
{
    TResult Get(TArg1 arg1, TArg2 arg2, TArg3 arg3, TArg4 arg4);
}

public interface IProvider<in TArg1, in TArg2, in TArg3, in TArg4, in TArg5, out TResult>
{
    TResult Get(TArg1 arg1, TArg2 arg2, TArg3 arg3, TArg4 arg4, TArg5 arg5);
}

public interface IProvider<in TArg1, in TArg2, in TArg3, in TArg4, in TArg5, in TArg6, out TResult>
{
    TResult Get(TArg1 arg1, TArg2 arg2, TArg3 arg3, TArg4 arg4, TArg5 arg5, TArg6 arg6);
}

public interface IProvider<in TArg1, in TArg2, in TArg3, in TArg4, in TArg5, in TArg6, in TArg7, out TResult>
{
    TResult Get(TArg1 arg1, TArg2 arg2, TArg3 arg3, TArg4 arg4, TArg5 arg5, TArg6 arg6, TArg7 arg7);
}

public interface IProvider<in TArg1, in TArg2, in TArg3, in TArg4, in TArg5, in TArg6, in TArg7, in TArg8, out TResult>
{
    TResult Get(TArg1 arg1, TArg2 arg2, TArg3 arg3, TArg4 arg4, TArg5 arg5, TArg6 arg6, TArg7 arg7, TArg8 arg8);
}
