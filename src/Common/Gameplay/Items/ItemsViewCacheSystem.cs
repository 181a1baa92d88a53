namespace Pexa.Common.Character;

/// <inheritdoc cref="IViewCacheEntry"/>
public struct ItemViewCacheSingleton : IViewCacheEntry
{
    public Entity CacheEntity { get; set; }
}

/// <summary>Keeps the views of animated items loaded.</summary>
[InGroup<InitializationGroup>]
public sealed class ItemsViewCacheSystem : ViewCacheSystem<AnimatedPickupVisual, ItemViewCacheSingleton>;
