/*
 * Turns a group's systems, or system types about to be created, into one repeatable order. Sort
 * gives the running order and ForCreation the order of creation. Both begin with a list sorted by
 * full name, then pass it to Topological with a function that names the predecessors of an item.
 * Topological walks these depth first and throws when items wait for each other in a circle.
 */
using System.Reflection;

namespace Engine.Entities;

/// <summary>Sorts systems so that the order attributes of all are respected. Where these leave the order open, full
/// names decide, so it never depends on how the systems were found.</summary>
static class SystemOrder
{
    public static List<SystemBase> Sort(IEnumerable<SystemBase> systems)
    {
        var byName = systems.OrderBy(system => system.GetType().FullName, StringComparer.Ordinal).ToList();
        var first = byName.Where(system => GroupAttributeOf(system)?.First == true).ToList();
        var last = byName.Where(system => GroupAttributeOf(system)?.Last == true).ToList();
        var middle = byName.Except(first).Except(last).ToList();
        // Each band is sorted by itself, so an order attribute that names a system of another band
        // has no effect.
        return [.. SortByAttributes(first), .. SortByAttributes(middle), .. SortByAttributes(last)];
    }

    /// <summary>Sorts system types for their creation, as <see cref="CreateAfterAttribute{T}"/> says.</summary>
    public static List<Type> ForCreation(IEnumerable<Type> types)
    {
        var names = types.Distinct().OrderBy(type => type.FullName, StringComparer.Ordinal).ToList();
        // A predecessor that isn't in the list is left out, so the result holds just the types
        // that were passed in.
        return Topological(
            names,
            type =>
                type.GetCustomAttributes<OrderAttribute>()
                    .Where(order =>
                        order.GetType().IsGenericType
                        && order.GetType().GetGenericTypeDefinition() == typeof(CreateAfterAttribute<>)
                    )
                    .Select(order => order.Other)
                    .Where(names.Contains),
            type => type.Name
        );
    }

    static InGroupAttribute? GroupAttributeOf(SystemBase system) =>
        system.GetType().GetCustomAttribute<InGroupAttribute>();

    static List<SystemBase> SortByAttributes(List<SystemBase> systems)
    {
        // Systems are found by their exact type, so the list may hold only one of each type;
        // ToDictionary throws on a second.
        var byType = systems.ToDictionary(system => system.GetType());
        var before = systems.ToDictionary(system => system, _ => new List<SystemBase>());
        foreach (var system in systems)
        foreach (var order in system.GetType().GetCustomAttributes<OrderAttribute>())
        {
            // An attribute may name a system of another group or band, or the system itself. It
            // then says nothing about this list.
            if (!byType.TryGetValue(order.Other, out var other) || other == system)
                continue;
            // Both kinds end up as predecessors: "X before Y" is stored as X in the list of Y.
            if (order is AfterAttribute)
                before[system].Add(other);
            else if (order is BeforeAttribute)
                before[other].Add(system);
        }
        return Topological(systems, system => before[system], system => system.GetType().Name);
    }

    /// <summary>Sorts items so that each comes after all that <paramref name="before"/> returns for it.</summary>
    static List<T> Topological<T>(List<T> items, Func<T, IEnumerable<T>> before, Func<T, string> name)
        where T : notnull
    {
        var sorted = new List<T>(items.Count);
        // No entry means not visited yet, false means on the current path, and true means already
        // in the result.
        var done = new Dictionary<T, bool>();
        var path = new List<T>();
        // Predecessors are pulled forward and the rest keeps its place: A, B, C with A after C
        // gives C, A, B.
        foreach (var item in items)
            Visit(item);
        return sorted;

        void Visit(T item)
        {
            if (done.TryGetValue(item, out var finished))
            {
                if (finished)
                    return;
                // The path can begin with items that only lead to the circle, so these are
                // skipped. If A waits for B and B for A, the text is "A after B after A".
                var cycle = path.SkipWhile(other => !other.Equals(item)).Append(item).Select(name);
                throw new InvalidOperationException(
                    "These systems wait for each other: " + string.Join(" after ", cycle)
                );
            }
            done[item] = false;
            path.Add(item);
            foreach (var other in before(item))
                Visit(other);
            path.RemoveAt(path.Count - 1);
            done[item] = true;
            sorted.Add(item);
        }
    }
}
