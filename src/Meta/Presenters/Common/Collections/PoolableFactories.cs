namespace Pexa.Meta.Presenters.Common;

public interface IPoolableControlsFactory
{
    /// <summary>
    /// Takes a view from its pool and binds it to the model. Return it with <see cref="UIElementBase.Release"/>.
    /// </summary>
    PoolableBaseControl Create(IPoolablePresentationModel model, SceneObject? parent = null);
}

public sealed class PoolableControlsFactory(
    IReadOnlyDictionary<PoolableComponentType, IFactory<PoolableBaseControl>> factories
) : IPoolableControlsFactory
{
    public PoolableBaseControl Create(IPoolablePresentationModel model, SceneObject? parent = null)
    {
        if (!factories.TryGetValue(model.Type, out var factory))
            throw new ArgumentOutOfRangeException(model.Type.ToString());
        var control = factory.Create();
        if (parent is { IsDestroyed: false })
            control.Object.SetParent(parent);
        control.SetBinding(model);
        return control;
    }
}
