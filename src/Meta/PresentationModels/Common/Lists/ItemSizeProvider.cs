namespace Pexa.Meta.PresentationModels;

/// <summary>Lengths of elements along their list.</summary>
public interface IItemSizeProvider
{
    /// <summary>Returns the element's own length if it has one, else the length for its type.</summary>
    float Get(IPoolablePresentationModel model);
    float Get(PoolableComponentType type);
}

public sealed class ItemSizeProvider(ItemsSizeConfig config) : IItemSizeProvider
{
    public float Get(IPoolablePresentationModel model) =>
        model is IDynamicSizePoolablePresentationModel sized ? sized.GetSize() : Get(model.Type);

    public float Get(PoolableComponentType type) => config.Get(type);
}

public sealed class ItemsSizeConfig(IReadOnlyDictionary<PoolableComponentType, float> sizes)
{
    public float Get(PoolableComponentType type)
    {
        if (!sizes.TryGetValue(type, out var size))
            Log.Warning($"Cant get item {type} size. Return 0");
        return size;
    }
}
