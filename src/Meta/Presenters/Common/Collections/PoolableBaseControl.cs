namespace Pexa.Meta.Presenters.Common;

/// <summary>Base of views that come from a pool. The type of the model decides from which.</summary>
public abstract class PoolableBaseControl : BaseControl<IPoolablePresentationModel>
{
    public RectTransform Rect => Object.GetOrAdd<RectTransform>();
}

public abstract class PoolableBaseControl<T> : PoolableBaseControl
    where T : class
{
    /// <summary>The current model. It is set when the view is filled for the first time.</summary>
    protected T PoolableModel { get; private set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        if (Model is not T model)
        {
            Log.Error($"{GetType().Name} shows a {typeof(T).Name}, and can't show a {Model.GetType().Name}.", this);
            return;
        }
        PoolableModel = model;
        OnModelUpdate(model, modelBindings);
    }

    protected abstract void OnModelUpdate(T poolableModel, CompositeDisposable modelBindings);
}

/// <summary>A pooled object that shows no model, and is only positioned and released.</summary>
public sealed class PrimitivePoolableElement : UIElementBase;
