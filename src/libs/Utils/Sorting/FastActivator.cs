namespace Kestro.Utils;

/// <summary>Makes objects; the way to is prepared once a type.</summary>
public static class FastActivator<T>
    where T : new()
{
    public static readonly Func<T> Compiled = static () => new T();

    public static T Create() => Compiled();
}
