namespace Pexa.Meta.Presenters.Common;

/// <summary>A view that comes from a pool by the kind of its model.</summary>
public abstract class PoolableBaseControl : BaseControl<IPoolablePresentationModel>
{
    public RectTransform Rect => Object.GetOrAdd<RectTransform>();
}

public abstract class PoolableBaseControl<T> : PoolableBaseControl
    where T : class
{
    /// <summary>Set from the first drawing on.</summary>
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

/// <summary>Something from a pool that is only placed and released.</summary>
public sealed class PrimitivePoolableElement : UIElementBase;
