using System.Reactive;
using System.Reactive.Disposables;
using Engine.Reactive;
using Engine.Scenes;
using Pexa.Meta.Infrastructure;

namespace Pexa.Meta.Presenters;

public interface IBindable<in T>
{
    void SetBinding(T? model);
}

public interface IUnbindableControl
{
    void Unbind();
    void UnbindAndDisableSceneObject();
}

public interface IBaseControl<in T> : IBindable<T>, IUnbindableControl, IPoolableControl
{
    SceneObject Object { get; }
    void SetBindingAndEnableSceneObject(T? model);
}

/// <summary>
/// Base of views that show one model. A view is filled when a model is bound to it or, if it is hidden then, as soon
/// as it is shown. Its subscriptions end when it is filled again, unbound or hidden.
/// </summary>
public abstract class BaseControl<T> : UIElementBase, IBaseControl<T>, IUnbindable
{
    readonly CompositeDisposable _modelBindingDisposable = [];
    readonly ReactiveEvent<Unit> _childTransformsWasUpdatedCommand = new();
    T? _model;
    bool _dirty,
        _hasBind,
        _refreshModelOnEnable = true;

    /// <summary>
    /// Raised when children have been added, removed or reordered. A view may also raise it itself, to notify the
    /// list that contains it.
    /// </summary>
    public ReactiveEvent<Unit> OnChildTransformsWasUpdated => _childTransformsWasUpdatedCommand;

    protected virtual T Model => _model!;

    bool ModelIsSet => typeof(T).IsPrimitive || !IsEmpty(Model);

    /// <summary>
    /// Fills the view from <see cref="Model"/>, and adds all its subscriptions to <paramref name="modelBindings"/>.
    /// </summary>
    protected abstract void OnModelUpdate(CompositeDisposable modelBindings);

    protected virtual void OnUnbind() { }

    public void SetBinding(T? model)
    {
        _model = model;
        _hasBind = true;
        _dirty = true;
        if (IsRunning)
            UpdateModel();
    }

    public void SetBindingAndEnableSceneObject(T? model)
    {
        // Enabling the object must not draw the previous model.
        _refreshModelOnEnable = false;
        Object.Active = true;
        _refreshModelOnEnable = true;
        SetBinding(model);
    }

    /// <summary>
    /// Binds a model and shows the view. An empty model hides the view instead, which then keeps its previous model.
    /// </summary>
    public void SetBindingAndSetActive(T? model)
    {
        if (IsEmpty(model))
            Object.Active = false;
        else
            SetBindingAndEnableSceneObject(model);
    }

    public void SetBindingOrUnbind(T? model)
    {
        if (IsEmpty(model))
            Unbind();
        else
            SetBinding(model);
    }

    public void Unbind()
    {
        _model = default;
        _hasBind = false;
        _dirty = false;
        _modelBindingDisposable.Clear();
        OnUnbind();
    }

    public void UnbindAndDisableSceneObject()
    {
        Unbind();
        Object.Active = false;
    }

    protected override void OnAwake() => OnDestroyDisposables.Add(_modelBindingDisposable);

    protected override void OnEnabled()
    {
        if (_refreshModelOnEnable && _dirty && ModelIsSet)
            UpdateModel();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _modelBindingDisposable.Clear();
        _dirty = _hasBind;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _childTransformsWasUpdatedCommand.Complete();
    }

    protected override void OnChildrenChanged() => _childTransformsWasUpdatedCommand.Raise(Unit.Default);

    protected override void OnCopied()
    {
        _model = default;
        _hasBind = false;
        _dirty = false;
    }

    void UpdateModel()
    {
        _modelBindingDisposable.Clear();
        _dirty = false;
        if (ModelIsSet)
            OnModelUpdate(_modelBindingDisposable);
        // A view that hid itself while it was filled keeps no subscriptions either.
        if (!IsRunning)
            _modelBindingDisposable.Clear();
    }

    static bool IsEmpty(T? model) => EqualityComparer<T>.Default.Equals(model, default);
}
