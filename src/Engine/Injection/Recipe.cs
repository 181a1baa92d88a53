/*
 * Makes and injects objects by reflection, with values given by the caller taking precedence over
 * the container's bindings. Recipe.Of returns the cached recipe of a class, Make runs its
 * constructor, and Fill then sets the marked members and calls the injected methods. All three
 * turn each Need into a value through Find. They must share one Arguments per object, since that
 * tracks which values are used up, and CheckUsed only makes sense after the last of them.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine.Injection;

/// <summary>A parameter or member that an object needs to have filled.</summary>
sealed record Need(Type Type, string Name, object? Id, bool IsOptional, object? Default)
{
    public static Need Of(ParameterInfo parameter) =>
        new(
            parameter.ParameterType,
            parameter.Name!,
            parameter.GetCustomAttribute<InjectAttribute>()?.Id,
            parameter.HasDefaultValue,
            parameter.HasDefaultValue ? parameter.DefaultValue : null
        );
}

/// <summary>Knows how objects of a class are made and injected. There is a recipe for each class that is used, found by
/// reflection once. Most classes are only bound, so that must not need one.</summary>
sealed class Recipe
{
    const BindingFlags Declared =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    /// <summary>
    /// Shared by all containers, so a recipe may hold only what follows from the class, nothing of
    /// a container or an instance.
    /// </summary>
    static readonly ConcurrentDictionary<Type, Recipe> All = [];

    readonly ConstructorInvoker? constructor;
    readonly Need[] needs = [];
    readonly (MethodInvoker invoker, Need[] needs)[] methods;
    readonly (Action<object, object?> set, Need need)[] members;

    Recipe(Type type)
    {
        // An interface or abstract class still gets a recipe, just without a constructor; only
        // Make fails on it.
        if (!type.IsAbstract && ConstructorOf(type) is { } found)
        {
            constructor = ConstructorInvoker.Create(found);
            needs = [.. found.GetParameters().Select(Need.Of)];
        }
        // The stack puts base classes first: for C : B : A the order is A, B, C, so a base class
        // has its dependencies before the injected methods of a derived one run. Going class by
        // class with DeclaredOnly also finds private members of base classes, which a lookup on
        // the derived type leaves out.
        var hierarchy = new Stack<Type>();
        for (var current = type; current != null && current != typeof(object); current = current.BaseType)
            hierarchy.Push(current);
        methods =
        [
            .. hierarchy
                .SelectMany(current => current.GetMethods(Declared))
                .Where(IsInjected)
                .Select(method => (MethodInvoker.Create(method), method.GetParameters().Select(Need.Of).ToArray())),
        ];
        members =
        [
            .. hierarchy
                .SelectMany(current => current.GetMembers(Declared))
                .Where(member => member is FieldInfo or PropertyInfo && member.IsDefined(typeof(InjectAttribute)))
                .Select(Member),
        ];
    }

    public static Recipe Of(Type type) => All.GetOrAdd(type, type => new Recipe(type));

    /// <summary>
    /// Non-public constructors count only if there is no public one. Among the candidates a marked
    /// one wins, otherwise the one with the most parameters.
    /// </summary>
    static ConstructorInfo? ConstructorOf(Type type)
    {
        var all = type.GetConstructors();
        if (all.Length == 0)
            all = type.GetConstructors(BindingFlags.Instance | BindingFlags.NonPublic);
        return all.FirstOrDefault(candidate => candidate.IsDefined(typeof(InjectAttribute)))
            ?? all.MaxBy(candidate => candidate.GetParameters().Length);
    }

    /// <summary>Whether the container calls a method. Of an overridden method only the first declaration counts, since
    /// calling that runs the override.</summary>
    static bool IsInjected(MethodInfo method) =>
        !method.IsAbstract
        && method.GetBaseDefinition() == method
        && (method.Name is "SetDependency" or "SetDependencies" || method.IsDefined(typeof(InjectAttribute)));

    /// <summary>
    /// These needs are never optional, unlike a parameter with a default value.
    /// </summary>
    static (Action<object, object?>, Need) Member(MemberInfo member)
    {
        var id = member.GetCustomAttribute<InjectAttribute>()!.Id;
        return member is FieldInfo field
            ? (field.SetValue, new Need(field.FieldType, field.Name, id, false, null))
            : (
                ((PropertyInfo)member).SetValue,
                new Need(((PropertyInfo)member).PropertyType, member.Name, id, false, null)
            );
    }

    /// <summary>
    /// Runs only the constructor, in which injected members are therefore still unset.
    /// </summary>
    public object Make(Container container, Type type, Arguments arguments)
    {
        if (constructor == null)
            throw new InjectionException(
                $"{type.Named()} can't be made, as it is {(type.IsInterface ? "an interface" : "abstract")}: say which class.{Request.Path()}"
            );
        return constructor.Invoke(Find(needs, container, type, arguments))!;
    }

    /// <summary>
    /// Members come before methods, so an injected method can already use the injected fields and
    /// properties. A given value that a member takes is no longer there for the methods.
    /// </summary>
    public void Fill(object instance, Container container, Arguments arguments)
    {
        var type = instance.GetType();
        foreach (var (set, need) in members)
            set(instance, Find(need, container, type, arguments));
        foreach (var (invoker, needed) in methods)
            invoker.Invoke(instance, Find(needed, container, type, arguments));
    }

    /// <summary>
    /// Goes in order of declaration, which decides between given values of one type: for (int x,
    /// int y) and the values 3 and 5, x gets 3 and y gets 5.
    /// </summary>
    static object?[] Find(Need[] needs, Container container, Type consumer, Arguments arguments)
    {
        var found = needs.Length == 0 ? [] : new object?[needs.Length];
        for (var i = 0; i < found.Length; i++)
            found[i] = Find(needs[i], container, consumer, arguments);
        return found;
    }

    /// <summary>
    /// A given null counts as an answer too, and the container isn't asked. Given values are
    /// matched by type alone, without regard to the need's id.
    /// </summary>
    static object? Find(Need need, Container container, Type consumer, Arguments arguments) =>
        arguments.Take(need.Type, out var given) ? given : container.Find(need, consumer);
}

/// <summary>Values that are passed to an object when it is made. They are matched to what it needs by type, and each is
/// used once.</summary>
sealed class Arguments(params (Type type, object? value)[] given)
{
    /// <summary>
    /// Can be shared, as it has no values and so no flags that could change.
    /// </summary>
    public static readonly Arguments None = new();

    readonly bool[] used = new bool[given.Length];

    public ReadOnlySpan<(Type type, object? value)> Given => given;

    /// <summary>
    /// Keeps the declared type, by which a null can still be matched.
    /// </summary>
    public static (Type, object?) Of<T>(T value) => (typeof(T), value);

    /// <summary>
    /// Combined values start with fresh flags, but if this has none, the other instance itself is
    /// returned, with its flags.
    /// </summary>
    public Arguments With(Arguments others) =>
        given.Length == 0 ? others
        : others.Given.Length == 0 ? new Arguments(given)
        : new Arguments([.. given, .. others.Given]);

    /// <summary>
    /// An exact match of the declared type goes before a merely compatible one. Given a Dog and
    /// then an Animal, a need for Animal takes the second value, and a further need for Animal
    /// takes the Dog.
    /// </summary>
    public bool Take(Type wanted, out object? value)
    {
        value = null;
        if (given.Length == 0)
            return false;
        var index = -1;
        for (var i = 0; i < given.Length && index < 0; i++)
            if (!used[i] && given[i].type == wanted)
                index = i;
        // A value is judged by its actual class here, so a string passed as object can fill a
        // string; a null has only its declared type to go by.
        for (var i = 0; i < given.Length && index < 0; i++)
            if (
                !used[i]
                && (
                    given[i].value is { } instance
                        ? wanted.IsInstanceOfType(instance)
                        : wanted.IsAssignableFrom(given[i].type)
                )
            )
                index = i;
        if (index < 0)
            return false;
        used[index] = true;
        value = given[index].value;
        return true;
    }

    /// <summary>
    /// Turns a leftover value into an error instead of dropping it silently. Only the first one is
    /// named.
    /// </summary>
    public void CheckUsed(Type by)
    {
        var unusedIndex = Array.IndexOf(used, false);
        if (unusedIndex >= 0)
            throw new InjectionException(
                $"{by.Named()} was given a {given[unusedIndex].type.Named()} that it doesn't take.{Request.Path()}"
            );
    }
}
