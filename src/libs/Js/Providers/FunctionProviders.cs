/*
 * Calls script functions by name and returns their results as typed values. Get hands the name,
 * the arguments and the converter to the executor, which runs the engine or, if it is a
 * CachedJsExecutor, may answer from its cache. The sealed classes only fix the result type; the
 * conversion is left to the converter they are given.
 */
namespace JsTools;

/// <summary>Provides the results of global functions.</summary>
public class FunctionProvider<TRes>(IJsConverter<TRes> converter, BaseJsExecutor executor)
    : JsDataProvider<string, object?[], TRes>(converter, executor)
{
    /// <summary>
    /// This overload passes null as the object, which marks the function as global.
    /// </summary>
    public sealed override TRes Get(string fun, object?[] parameters) =>
        Executor.CallFunction(fun, Converter, parameters);
}

/// <summary>Provides the results of functions that belong to global objects.</summary>
public class ObjFunctionProvider<TRes>(IJsConverter<TRes> converter, BaseJsExecutor executor)
    : JsDataProvider<string, string, object?[], TRes>(converter, executor)
{
    /// <summary>
    /// The object is given by its name, as text, and not as a script value.
    /// </summary>
    public sealed override TRes Get(string fun, string thisObj, object?[] parameters) =>
        Executor.CallFunction(fun, Converter, thisObj, parameters);
}

public sealed class IntFunctionProvider(IJsConverter<int> converter, BaseJsExecutor executor)
    : FunctionProvider<int>(converter, executor);

/// <summary>
/// With a CachedJsExecutor, equal calls return the same array, so callers must not change it.
/// </summary>
public sealed class IntArrayFunctionProvider(IJsConverter<int[]?> converter, BaseJsExecutor executor)
    : FunctionProvider<int[]?>(converter, executor);

/// <summary>
/// A null result is passed on as null instead of 0, and CachedJsExecutor does not store it.
/// </summary>
public sealed class NullableIntFunctionProvider(IJsConverter<int?> converter, BaseJsExecutor executor)
    : FunctionProvider<int?>(converter, executor);

public sealed class LongFunctionProvider(IJsConverter<long> converter, BaseJsExecutor executor)
    : FunctionProvider<long>(converter, executor);

public sealed class StringFunctionProvider(IJsConverter<string?> converter, BaseJsExecutor executor)
    : FunctionProvider<string?>(converter, executor);

/// <summary>
/// Both the array and its elements can be null.
/// </summary>
public sealed class StringArrayFunctionProvider(IJsConverter<string?[]?> converter, BaseJsExecutor executor)
    : FunctionProvider<string?[]?>(converter, executor);

public sealed class StringReadonlyCollectionsFunctionProvider(
    IJsConverter<IReadOnlyCollection<string?>?> converter,
    BaseJsExecutor executor
) : FunctionProvider<IReadOnlyCollection<string?>?>(converter, executor);

public sealed class FloatFunctionProvider(IJsConverter<float> converter, BaseJsExecutor executor)
    : FunctionProvider<float>(converter, executor);

public sealed class DoubleFunctionProvider(IJsConverter<double> converter, BaseJsExecutor executor)
    : FunctionProvider<double>(converter, executor);
