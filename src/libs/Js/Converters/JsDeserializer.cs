using JSBridge;

namespace JsTools;

/// <summary>Sets the members of an existing object. It must not consume the value, because the initialisers of derived
/// classes read it afterwards.</summary>
public interface IJsInitializer<in T>
{
    void Initialize(T input, JsValue value);
}

public interface IJsMapInitializer<in T>
{
    void Initialize(T input, JsDictionary jsMap);
}

public interface IJsDeserializer<T> : IJsConverter<T>, IJsInitializer<T>;

public interface IJsMapDeserializer<T> : IJsMapConverter<T>, IJsMapInitializer<T>;

/// <summary>Converts in two steps: it creates an object and then sets its members. This way a class can leave the
/// members of its base class to the deserialiser of the base class.</summary>
public abstract class JsDeserializer<T> : IJsDeserializer<T>
    where T : new()
{
    public T Convert(JsValue value)
    {
        var instance = CreateDeserializedObjectInstance();
        Initialize(instance, value);
        return instance;
    }

    public abstract void Initialize(T input, JsValue value);

    protected virtual T CreateDeserializedObjectInstance() => new();
}

public abstract class JsDeserializer<T, TBase>(IJsInitializer<TBase> baseInitializer) : JsDeserializer<T>
    where T : TBase, new()
{
    public sealed override void Initialize(T input, JsValue value)
    {
        baseInitializer.Initialize(input, value);
        InitializeThis(input, value);
    }

    protected abstract void InitializeThis(T input, JsValue value);
}

/// <inheritdoc cref="JsDeserializer{T}"/>
public abstract class JsMapDeserializer<T> : IJsMapDeserializer<T>
    where T : new()
{
    public T Convert(JsDictionary jsMap)
    {
        var instance = CreateDeserializedObjectInstance();
        Initialize(instance, jsMap);
        return instance;
    }

    public abstract void Initialize(T input, JsDictionary jsMap);

    protected virtual T CreateDeserializedObjectInstance() => new();
}

public abstract class JsMapDeserializer<T, TBase>(IJsMapInitializer<TBase> baseInitializer) : JsMapDeserializer<T>
    where T : TBase, new()
{
    public sealed override void Initialize(T input, JsDictionary jsMap)
    {
        baseInitializer.Initialize(input, jsMap);
        InitializeThis(input, jsMap);
    }

    protected abstract void InitializeThis(T input, JsDictionary jsMap);
}
