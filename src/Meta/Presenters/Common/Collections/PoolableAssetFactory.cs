/*
 * Creates a pooled asset with the factory registered for its type; a type without one throws, so a
 * new type needs an entry in the dictionary.
 */
namespace Pexa.Meta.Presenters.Common;

public interface IPoolableAssetFactory
{
    PoolableAsset Create(PoolableAssetType type);
}

public sealed class PoolableAssetFactory(IReadOnlyDictionary<PoolableAssetType, IFactory<PoolableAsset>> factories)
    : IPoolableAssetFactory
{
    public PoolableAsset Create(PoolableAssetType type) =>
        factories.TryGetValue(type, out var factory)
            ? factory.Create()
            : throw new ArgumentOutOfRangeException(type.ToString());
}
