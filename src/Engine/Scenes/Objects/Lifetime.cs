using System.Reactive.Disposables;
using Engine.Reactive;

namespace Engine.Scenes;

/// <summary>Disposes what was tied to a scene object when the object is destroyed. Also tells when the object is
/// switched on or off.</summary>
public sealed class Lifetime : SceneBehaviour
{
    readonly CompositeDisposable held = [];
    readonly ReactiveProperty<bool> running = new();

    /// <summary>Whether the object is active in its stage. Observers get the current value and each change.</summary>
    public IReadOnlyReactiveProperty<bool> Running => running;

    public void Hold(IDisposable disposable) => held.Add(disposable);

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
    /// <summary>Disposes something when the object is destroyed, or at once if it already is.</summary>
    public static T EndWith<T>(this T disposable, SceneObject obj)
        where T : IDisposable
    {
        if (obj.IsDestroyed)
            disposable.Dispose();
        else
            obj.GetOrAdd<Lifetime>().Hold(disposable);
        return disposable;
    }

    public static T EndWith<T>(this T disposable, SceneBehaviour behaviour)
        where T : IDisposable => disposable.EndWith(behaviour.Object);
}
