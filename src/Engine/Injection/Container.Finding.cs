using System.Collections;
using System.Reflection;
using Engine.Scenes;

namespace Engine.Injection;

public sealed partial class Container
{
    static readonly MethodInfo LaterOf = typeof(Container).GetMethod(
        nameof(Later),
        BindingFlags.Instance | BindingFlags.NonPublic
    )!;

    public T Get<T>(object? id = null) => (T)Get(typeof(T), id)!;

    public object? Get(Type type, object? id = null) => Find(new Need(type, null!, id, false, null), null);

    /// <summary>Whether it is bound here or above, for whomever.</summary>
    public bool Has(Type contract) => BoundAs(contract) != null || Parent?.Has(contract) == true;

    /// <summary>Null when nothing provides it.</summary>
    public T? TryGet<T>(object? id = null)
        where T : class => (T?)Find(new Need(typeof(T), null!, id, true, null), null);

    /// <summary>Makes an object that no binding knows.</summary>
    /// <param name="given">Values for its constructor and injection methods, matched by type.</param>
    public T Make<T>(params object[] given)
        where T : class => (T)Make(typeof(T), new Arguments([.. given.Select(value => (value.GetType(), value))]));

    public object Make(Type type) => Make(type, Arguments.None);

    internal object Make(Type type, Arguments given)
    {
        var recipe = Recipe.Of(type);
        var thing = recipe.Make(this, type, given);
        recipe.Fill(thing, this, given);
        given.CheckUsed(type);
        return thing;
    }

    /// <summary>Calls the injection methods of an object that is there already.</summary>
    public void Inject(object thing) => Recipe.Of(thing.GetType()).Fill(thing, this, Arguments.None);

    /// <summary>Injects all behaviours of an object and of all below it. Installers have had it when they were run.</summary>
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
            for (var at = this; at != null; at = at.Parent)
                if (at.Match(need, consumer, asking) is { } binding)
                    return binding.Provide();
            if (need.Type.IsConstructedGenericType && need.Type.GetGenericTypeDefinition() == typeof(Lazy<>))
                return LaterOf.MakeGenericMethod(need.Type.GenericTypeArguments).Invoke(this, [need.Id, consumer]);
            if (ItemOf(need.Type) is { } item)
                return All(need, item, consumer, asking);
            return need.IsOptional ? need.Default : throw Missing(need);
        }
        finally
        {
            Request.End();
        }
    }

    /// <summary>The binding that serves a consumer: one for him before one for all. What is being made can't be given to itself, so
    /// that it may wrap another of its kind.</summary>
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

    Lazy<T> Later<T>(object? id, Type? consumer) =>
        new(() => (T)Find(new Need(typeof(T), "later", id, false, null), consumer)!);

    /// <summary>What the items are, when a type stands for all things of a kind. Lists of plain values are things of their own.</summary>
    static Type? ItemOf(Type type)
    {
        var item =
            type.IsSZArray ? type.GetElementType()!
            : type.IsConstructedGenericType && type.GenericTypeArguments is [var one] ? one
            : null;
        if (item == null || item.IsValueType || item == typeof(string))
            return null;
        return type.IsSZArray || type.IsAssignableFrom(typeof(List<>).MakeGenericType(item)) ? item : null;
    }

    /// <summary>All that serve a consumer in the order of binding, those of the parents first.</summary>
    IList All(Need need, Type item, Type? consumer, Binding? asking)
    {
        var found = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(item))!;
        Collect(this);
        if (!need.Type.IsSZArray)
            return found;
        var array = Array.CreateInstance(item, found.Count);
        found.CopyTo(array, 0);
        return array;

        void Collect(Container at)
        {
            if (at.Parent is { } above)
                Collect(above);
            foreach (var binding in at.BoundAs(item)?.ToArray() ?? [])
                if (binding != asking && Equals(binding.Key, need.Id) && binding.Serves(consumer))
                    found.Add(binding.Provide());
        }
    }

    InjectionException Missing(Need need)
    {
        var hint = "";
        for (var at = this; at != null && hint == ""; at = at.Parent)
        {
            if (at.BoundAs(need.Type) is { } others)
                hint = $" {others[0].Type.Named()} does, but not for this one.";
            else if (at.bindings.Find(binding => need.Type.IsAssignableFrom(binding.Type)) is { } hidden)
                hint =
                    $" {hidden.Type.Named()} is bound as {string.Join(", ", hidden.Contracts.Select(TypeNames.Named))} only.";
        }
        return new InjectionException($"Nothing in {this} provides {need.Type.Named()}.{hint}{Request.Path()}");
    }
}
