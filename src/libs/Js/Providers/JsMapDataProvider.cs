/*
 * Binds a map converter and a script executor together behind the IProvider interfaces, for
 * lookups with zero to five keys. Each class only passes both objects to JsSource and leaves Get
 * abstract, so a derived class decides which script call the keys turn into. The classes don't
 * derive from each other, so a change to one must be repeated in the others.
 */
using Quorl;

namespace JsTools;

/// <summary>Reads an object from the scripts and converts all of it at once. There is one such class for each number of
/// arguments.</summary>
public abstract class JsMapDataProvider<TResult>(IJsMapConverter<TResult> converter, BaseJsExecutor executor)
    : JsSource<IJsMapConverter<TResult>>(converter, executor),
        IProvider<TResult>
{
    public abstract TResult Get();
}

/// <summary>
/// The result is the last type argument and the keys come before it. With the type arguments int
/// and string, Get takes an int and returns a string.
/// </summary>
public abstract class JsMapDataProvider<TKey, TResult>(IJsMapConverter<TResult> converter, BaseJsExecutor executor)
    : JsSource<IJsMapConverter<TResult>>(converter, executor),
        IProvider<TKey, TResult>
{
    public abstract TResult Get(TKey key);
}

public abstract class JsMapDataProvider<TKey1, TKey2, TResult>(
    IJsMapConverter<TResult> converter,
    BaseJsExecutor executor
) : JsSource<IJsMapConverter<TResult>>(converter, executor), IProvider<TKey1, TKey2, TResult>
{
    public abstract TResult Get(TKey1 key1, TKey2 key2);
}

public abstract class JsMapDataProvider<TKey1, TKey2, TKey3, TResult>(
    IJsMapConverter<TResult> converter,
    BaseJsExecutor executor
) : JsSource<IJsMapConverter<TResult>>(converter, executor), IProvider<TKey1, TKey2, TKey3, TResult>
{
    public abstract TResult Get(TKey1 key1, TKey2 key2, TKey3 key3);
}

public abstract class JsMapDataProvider<TKey1, TKey2, TKey3, TKey4, TResult>(
    IJsMapConverter<TResult> converter,
    BaseJsExecutor executor
) : JsSource<IJsMapConverter<TResult>>(converter, executor), IProvider<TKey1, TKey2, TKey3, TKey4, TResult>
{
    public abstract TResult Get(TKey1 key1, TKey2 key2, TKey3 key3, TKey4 key4);
}

public abstract class JsMapDataProvider<TKey1, TKey2, TKey3, TKey4, TKey5, TResult>(
    IJsMapConverter<TResult> converter,
    BaseJsExecutor executor
) : JsSource<IJsMapConverter<TResult>>(converter, executor), IProvider<TKey1, TKey2, TKey3, TKey4, TKey5, TResult>
{
    public abstract TResult Get(TKey1 key1, TKey2 key2, TKey3 key3, TKey4 key4, TKey5 key5);
}
