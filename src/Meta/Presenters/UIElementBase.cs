using System.Reactive.Disposables;
using Engine.Scenes;
using Pexa.Meta.Infrastructure;

namespace Pexa.Meta.Presenters;

public interface IPoolableControl
{
    void Release();
}

/// <summary>Base of all views in the menus and the HUD.</summary>
public abstract class UIElementBase : SceneBehaviour, IPoolableControl
{
    protected CompositeDisposable OnDisableDisposables { get; } = [];
    protected CompositeDisposable OnDestroyDisposables { get; } = [];

    public void AddOnDisableDisposables(IDisposable disposable) => OnDisableDisposables.Add(disposable);

    public void AddOnDestroyDisposables(IDisposable disposable) => OnDestroyDisposables.Add(disposable);

    /// <summary>Returns the view to its pool, or destroys it if it has none.</summary>
    public void Release()
    {
        OnRelease();
        (Object.Get<IResourceReleaseStrategy>() ?? Object.Add<ObjectDestroyReleaseStrategy>()).Release();
    }

    protected virtual void OnRelease() { }

    protected override void OnDisabled() => OnDisableDisposables.Clear();

    protected override void OnDestroyed()
    {
        OnDisableDisposables.Dispose();
        OnDestroyDisposables.Dispose();
    }
}
