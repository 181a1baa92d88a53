namespace Pexa.Common.Character.Systems;

/// <inheritdoc cref="IViewCacheEntry"/>
public struct CharacterViewCacheSingleton : IViewCacheEntry
{
    public Entity CacheEntity { get; set; }
}

/// <summary>Keeps the bodies of heroes loaded.</summary>
[InGroup<InitializationGroup>]
public sealed class CharactersViewCacheSystem : ViewCacheSystem<CharacterVisualBody, CharacterViewCacheSingleton>;
