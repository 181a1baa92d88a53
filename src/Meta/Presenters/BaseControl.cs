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

/// <summary>A view of one model. It is drawn when it is bound, or as soon as it is shown after that; what a drawing subscribes to
/// ends with the drawing, the binding, or when the view is hidden.</summary>
public abstract class BaseControl<T> : UIElementBase, IBaseControl<T>, IUnbindable
{
    readonly CompositeDisposable _modelBindingDisposable = [];
    readonly ReactiveEvent<Unit> _childTransformsWasUpdatedCommand = new();
    T? _model;
    bool _dirty,
        _hasBind,
        _refreshModelOnEnable = true;

    /// <summary>Children came, went or changed places. A view may raise it itself, for the list that it stands in.</summary>
    public ReactiveEvent<Unit> OnChildTransformsWasUpdated => _childTransformsWasUpdatedCommand;

    protected virtual T Model => _model!;

    bool ModelIsSet => typeof(T).IsPrimitive || !IsEmpty(Model);

    /// <summary>Fills the view from <see cref="Model"/>, and adds all that it subscribes to.</summary>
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
        // The model before is not drawn on the way.
        _refreshModelOnEnable = false;
        Object.Active = true;
        _refreshModelOnEnable = true;
        SetBinding(model);
    }

    /// <summary>An empty model hides the view, which keeps the one that it had.</summary>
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
        // A view that hid itself while it was drawn keeps no subscription either.
        if (!IsRunning)
            _modelBindingDisposable.Clear();
    }

    static bool IsEmpty(T? model) => EqualityComparer<T>.Default.Equals(model, default);
}
