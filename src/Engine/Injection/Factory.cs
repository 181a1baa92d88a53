/*
 * Turns a call of Create into a product of the factory's binding. Create tags its parameters with
 * their declared types, Make wraps them in an Arguments, and FactoryBinding.Product produces the
 * object while a request is open, so that errors can show the path. The typed forms differ only in
 * how many parameters they pass on, and consumers can depend on the matching interface alone.
 */
namespace Engine.Injection;

public interface IFactory<out T>
{
    T Create();
}

public interface IFactory<in A, out T>
{
    T Create(A a);
}

public interface IFactory<in A, in B, out T>
{
    T Create(A a, B b);
}

public interface IFactory<in A, in B, in C, out T>
{
    T Create(A a, B b, C c);
}

public interface IFactory<in A, in B, in C, in D, out T>
{
    T Create(A a, B b, C c, D d);
}

public interface IFactory<in A, in B, in C, in D, in E, out T>
{
    T Create(A a, B b, C c, D d, E e);
}

public interface IFactory<in A, in B, in C, in D, in E, in F, out T>
{
    T Create(A a, B b, C c, D d, E e, F f);
}

/// <summary>Makes a new object each time. Parameters are matched to what the object needs by type, and the container
/// supplies the rest. Derive from one of the typed forms to give a factory a name of its own.</summary>
public abstract class Factory
{
    /// <summary>
    /// Set by FactoryBinding.FactoryInstance after the container has made the factory, so it is
    /// still null in the factory's constructor and injected methods, and Create can't be used
    /// there.
    /// </summary>
    internal FactoryBinding Binding = null!;

    private protected T Make<T>(params (Type, object?)[] given) => (T)Binding.Product(new Arguments(given))!;
}

/// <summary>
/// Container.FactoryAs looks for the class directly below Factory and reads the product from its
/// last type argument, so keep T last and derive directly.
/// </summary>
public class Factory<T> : Factory, IFactory<T>
{
    public virtual T Create() => Make<T>();
}

public class Factory<A, T> : Factory, IFactory<A, T>
{
    public virtual T Create(A a) => Make<T>(Arguments.Of(a));
}

public class Factory<A, B, T> : Factory, IFactory<A, B, T>
{
    public virtual T Create(A a, B b) => Make<T>(Arguments.Of(a), Arguments.Of(b));
}

public class Factory<A, B, C, T> : Factory, IFactory<A, B, C, T>
{
    public virtual T Create(A a, B b, C c) => Make<T>(Arguments.Of(a), Arguments.Of(b), Arguments.Of(c));
}

public class Factory<A, B, C, D, T> : Factory, IFactory<A, B, C, D, T>
{
    public virtual T Create(A a, B b, C c, D d) =>
        Make<T>(Arguments.Of(a), Arguments.Of(b), Arguments.Of(c), Arguments.Of(d));
}

public class Factory<A, B, C, D, E, T> : Factory, IFactory<A, B, C, D, E, T>
{
    public virtual T Create(A a, B b, C c, D d, E e) =>
        Make<T>(Arguments.Of(a), Arguments.Of(b), Arguments.Of(c), Arguments.Of(d), Arguments.Of(e));
}

public class Factory<A, B, C, D, E, F, T> : Factory, IFactory<A, B, C, D, E, F, T>
{
    public virtual T Create(A a, B b, C c, D d, E e, F f) =>
        Make<T>(Arguments.Of(a), Arguments.Of(b), Arguments.Of(c), Arguments.Of(d), Arguments.Of(e), Arguments.Of(f));
}
