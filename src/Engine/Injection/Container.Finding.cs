using System.Collections;
using System.Reflection;
using Engine.Scenes;

namespace Engine.Injection;

public sealed partial class Container
{
    static readonly MethodInfo MakeLazyMethod = typeof(Container).GetMethod(
        nameof(MakeLazy),
        BindingFlags.Instance | BindingFlags.NonPublic
    )!;

    public T Get<T>(object? id = null) => (T)Get(typeof(T), id)!;

    public object? Get(Type type, object? id = null) => Find(new Need(type, null!, id, false, null), null);

    /// <summary>Whether the type is bound here or in a parent, for any consumer.</summary>
    public bool Has(Type contract) => BoundAs(contract) != null || Parent?.Has(contract) == true;

    /// <summary>Returns null when nothing provides the type.</summary>
    public T? TryGet<T>(object? id = null)
        where T : class => (T?)Find(new Need(typeof(T), null!, id, true, null), null);

    /// <summary>Makes an object that needs no binding.</summary>
    /// <param name="values">Values for the constructor and injection methods, matched by type.</param>
    public T Make<T>(params object[] values)
        where T : class => (T)Make(typeof(T), new Arguments([.. values.Select(value => (value.GetType(), value))]));

    public object Make(Type type) => Make(type, Arguments.None);

    internal object Make(Type type, Arguments values)
    {
        var recipe = Recipe.Of(type);
        var instance = recipe.Make(this, type, values);
        recipe.Fill(instance, this, values);
        values.CheckUsed(type);
        return instance;
    }

    /// <summary>Calls the injection methods of an object that already exists.</summary>
    public void Inject(object instance) => Recipe.Of(instance.GetType()).Fill(instance, this, Arguments.None);

    /// <summary>Injects all behaviours of an object and of those below it. Installers are left out, since they were
    /// injected before they ran.</summary>
    public void Inject(SceneObject view)
    {
        var behaviours = new List<SceneBehaviour>();
        view.FindAll(behaviours);
        foreach (var behaviour in behaviours)
            if (behaviour is not IInstaller)
                Inject((object)behaviour);
    }

    internal object? Find(Need need, Type? consumer)
    {
        ObjectDisposedException.ThrowIf(isDisposed, this);
        if (need.Type == typeof(Container))
            return this;
        var asking = Request.Last;
        Request.Begin(new Request(need.Type, need.Id, consumer, need.Name, null));
        try
        {
            for (var container = this; container != null; container = container.Parent)
                if (container.Match(need, consumer, asking) is { } binding)
                    return binding.Provide();
            if (need.Type.IsConstructedGenericType && need.Type.GetGenericTypeDefinition() == typeof(Lazy<>))
                return MakeLazyMethod
                    .MakeGenericMethod(need.Type.GenericTypeArguments)
                    .Invoke(this, [need.Id, consumer]);
            if (ItemOf(need.Type) is { } item)
                return All(need, item, consumer, asking);
            return need.IsOptional ? need.Default : throw Missing(need);
        }
        finally
        {
            Request.End();
        }
    }

    /// <summary>Finds the binding for a consumer. A binding for certain consumers comes before one for all. An object
    /// that is being made can't get itself, so it can wrap another object of the same type.</summary>
    Binding? Match(Need need, Type? consumer, Binding? asking)
    {
        if (BoundAs(need.Type) is not { } all)
            return null;
        Binding? found = null,
            other = null;
        foreach (var binding in all)
        {
            if (binding == asking || !Equals(binding.Key, need.Id) || !binding.Serves(consumer))
                continue;
            if (found == null || binding.IsConditional && !found.IsConditional)
            {
                found = binding;
                other = null;
            }
            else if (binding.IsConditional == found.IsConditional)
                other = binding;
        }
        return other == null
            ? found
            : throw new InjectionException(
                $"{need.Type.Named()} is bound twice in {this}: to {found!.Type.Named()} and {other.Type.Named()}.{Request.Path()}"
            );
    }

    Lazy<T> MakeLazy<T>(object? id, Type? consumer) =>
        new(() => (T)Find(new Need(typeof(T), "later", id, false, null), consumer)!);

    /// <summary>If the type is a collection of all objects of a type, returns that type. Lists of plain values are
    /// ordinary objects, and return null.</summary>
    static Type? ItemOf(Type type)
    {
        var item =
            type.IsSZArray ? type.GetElementType()!
            : type.IsConstructedGenericType && type.GenericTypeArguments is [var itemType] ? itemType
            : null;
        if (item == null || item.IsValueType || item == typeof(string))
            return null;
        return type.IsSZArray || type.IsAssignableFrom(typeof(List<>).MakeGenericType(item)) ? item : null;
    }

    /// <summary>Returns all objects of a type that a consumer can get, in the order of binding, those of the parents
    /// first.</summary>
    IList All(Need need, Type item, Type? consumer, Binding? asking)
    {
        var found = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(item))!;
        Collect(this);
        if (!need.Type.IsSZArray)
            return found;
        var array = Array.CreateInstance(item, found.Count);
        found.CopyTo(array, 0);
        return array;

        void Collect(Container container)
        {
            if (container.Parent is { } above)
                Collect(above);
            foreach (var binding in container.BoundAs(item)?.ToArray() ?? [])
                if (binding != asking && Equals(binding.Key, need.Id) && binding.Serves(consumer))
                    found.Add(binding.Provide());
        }
    }

    InjectionException Missing(Need need)
    {
        var hint = "";
        for (var container = this; container != null && hint == ""; container = container.Parent)
        {
            if (container.BoundAs(need.Type) is { } others)
                hint = $" {others[0].Type.Named()} does, but not for this one.";
            else if (container.bindings.Find(binding => need.Type.IsAssignableFrom(binding.Type)) is { } hidden)
                hint =
                    $" {hidden.Type.Named()} is bound as {string.Join(", ", hidden.Contracts.Select(TypeNames.Named))} only.";
        }
        return new InjectionException($"Nothing in {this} provides {need.Type.Named()}.{hint}{Request.Path()}");
    }
}
