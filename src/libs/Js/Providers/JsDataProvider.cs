/*
 * Gives script-backed providers their common base, with one abstract class for each number of keys
 * from zero to five. JsSource holds the converter and the executor, and each class joins them to
 * the IProvider interface of the same size. A derived class writes only Get, which passes its keys
 * and the Converter to the Executor.
 */
using Quorl;

namespace JsTools;

/// <summary>Base of providers: the executor that they read values from, and the converter for these values.</summary>
public abstract class JsSource<TConverter>(TConverter converter, BaseJsExecutor executor)
{
    public TConverter Converter => converter;
    /// <summary>
    /// The provider does not own the executor. Once that is disposed, reads that need its engine
    /// fail.
    /// </summary>
    public BaseJsExecutor Executor => executor;
}

/// <summary>Reads one value from the scripts. There is one such class for each number of arguments.</summary>
public abstract class JsDataProvider<TResult>(IJsConverter<TResult> converter, BaseJsExecutor executor)
    : JsSource<IJsConverter<TResult>>(converter, executor),
        IProvider<TResult>
{
    public abstract TResult Get();
}

public abstract class JsDataProvider<TKey, TResult>(IJsConverter<TResult> converter, BaseJsExecutor executor)
    : JsSource<IJsConverter<TResult>>(converter, executor),
        IProvider<TKey, TResult>
{
    /// <summary>
    /// The derived class gives the key its meaning; ConstantProvider takes it as the name of a
    /// global value.
    /// </summary>
    public abstract TResult Get(TKey key);
}

public abstract class JsDataProvider<TKey1, TKey2, TResult>(IJsConverter<TResult> converter, BaseJsExecutor executor)
    : JsSource<IJsConverter<TResult>>(converter, executor),
        IProvider<TKey1, TKey2, TResult>
{
    /// <summary>
    /// FunctionProvider uses the two keys as function name and argument array.
    /// </summary>
    public abstract TResult Get(TKey1 key1, TKey2 key2);
}

public abstract class JsDataProvider<TKey1, TKey2, TKey3, TResult>(
    IJsConverter<TResult> converter,
    BaseJsExecutor executor
) : JsSource<IJsConverter<TResult>>(converter, executor), IProvider<TKey1, TKey2, TKey3, TResult>
{
    /// <summary>
    /// ObjFunctionProvider puts the object's name between the function name and the arguments.
    /// </summary>
    public abstract TResult Get(TKey1 key1, TKey2 key2, TKey3 key3);
}

public abstract class JsDataProvider<TKey1, TKey2, TKey3, TKey4, TResult>(
    IJsConverter<TResult> converter,
    BaseJsExecutor executor
) : JsSource<IJsConverter<TResult>>(converter, executor), IProvider<TKey1, TKey2, TKey3, TKey4, TResult>
{
    public abstract TResult Get(TKey1 key1, TKey2 key2, TKey3 key3, TKey4 key4);
}

/// <summary>
/// The result type comes last, so six type parameters mean five keys.
/// </summary>
public abstract class JsDataProvider<TKey1, TKey2, TKey3, TKey4, TKey5, TResult>(
    IJsConverter<TResult> converter,
    BaseJsExecutor executor
) : JsSource<IJsConverter<TResult>>(converter, executor), IProvider<TKey1, TKey2, TKey3, TKey4, TKey5, TResult>
{
    public abstract TResult Get(TKey1 key1, TKey2 key2, TKey3 key3, TKey4 key4, TKey5 key5);
}
