namespace Pexa.Common.Character;

/// <inheritdoc cref="IViewCacheEntry"/>
public struct ItemViewCacheSingleton : IViewCacheEntry
{
    public Entity CacheEntity { get; set; }
}

/// <summary>For animated items.</summary>
[InGroup<InitializationGroup>]
public sealed class ItemsViewCacheSystem : ViewCacheSystem<AnimatedPickupVisual, ItemViewCacheSingleton>;
