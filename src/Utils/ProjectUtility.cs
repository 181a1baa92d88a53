using Engine.Scenes;

namespace Pexa.Utils;

/// <summary>Finds types, and references to destroyed scene objects.</summary>
public static class ProjectUtility
{
    /// <summary>Returns all non-abstract classes that can be assigned to the target type, including itself; null for a
    /// value type.</summary>
    public static Type[]? FindAllChildTypes(Type target, bool sort = false)
    {
        if (target.IsValueType)
            return null;
        var types = AppDomain
            .CurrentDomain.GetAssemblies()
            .SelectMany(assembly => assembly.GetTypes())
            .Where(type => type is { IsClass: true, IsAbstract: false } && type.IsAssignableTo(target))
            .Distinct();
        return [.. sort ? types.OrderBy(type => type.Name, StringComparer.CurrentCulture) : types];
    }

    public static Type[]? FindAllChildTypes<T>(bool sort = false) => FindAllChildTypes(typeof(T), sort);

    public static bool IsMissingOrNullReference(object? obj) =>
        obj is null or SceneObject { IsDestroyed: true } or SceneBehaviour { IsDestroyed: true };

    /// <summary>Returns the index of the first reference that is null or destroyed, or -1.</summary>
    public static int IsMissingReference(IEnumerable<object?>? objs) =>
        objs?.ToList().FindIndex(IsMissingOrNullReference) ?? -1;

    /// <summary>Removes references that are null or destroyed. Returns whether there were any.</summary>
    public static bool ClearMissings<T>(List<T> list) =>
        ClearMissingsCustom(list, item => IsMissingOrNullReference(item));

    public static bool ClearMissingsCustom<T>(List<T> list, Predicate<T> check) => list.RemoveAll(check) > 0;
}
