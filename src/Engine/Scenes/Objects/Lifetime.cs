using System.Reactive.Disposables;
using Engine.Reactive;

namespace Engine.Scenes;

/// <summary>Ends what was tied to a scene object along with it, and tells when the object is switched on and off.</summary>
public sealed class Lifetime : SceneBehaviour
{
    readonly CompositeDisposable held = [];
    readonly ReactiveProperty<bool> running = new();

    /// <summary>Whether the object is active in its stage, now and from now on.</summary>
    public IReadOnlyReactiveProperty<bool> Running => running;

    public void Hold(IDisposable thing) => held.Add(thing);

    protected internal override void OnEnabled() => running.Value = true;

    protected internal override void OnDisabled() => running.Value = false;

    protected internal override void OnDestroyed()
    {
        held.Dispose();
        running.Dispose();
    }
}

public static class LifetimeExtensions
{
    /// <summary>Disposes it when the object is destroyed; at once when it already is.</summary>
    public static T EndWith<T>(this T thing, SceneObject obj)
        where T : IDisposable
    {
        if (obj.IsDestroyed)
            thing.Dispose();
        else
            obj.GetOrAdd<Lifetime>().Hold(thing);
        return thing;
    }

    public static T EndWith<T>(this T thing, SceneBehaviour behaviour)
        where T : IDisposable => thing.EndWith(behaviour.Object);
}
