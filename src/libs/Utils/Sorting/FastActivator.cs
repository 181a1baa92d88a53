namespace Kestro.Utils;

/// <summary>Creates objects with a delegate that is prepared once for each type.</summary>
public static class FastActivator<T>
    where T : new()
{
    public static readonly Func<T> Compiled = static () => new T();

    public static T Create() => Compiled();
}
