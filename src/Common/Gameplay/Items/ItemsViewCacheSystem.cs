using Engine.Content;
using Engine.Entities;
using Engine.Scenes;
using Pexa.Common.Animation;

namespace Pexa.Common.Character;

/// <summary>One list a world: the entities that keep item visuals loaded.</summary>
public struct ItemViewCacheSingleton : IBufferElement
{
    public Entity CacheEntity;
}

/// <summary>Keeps each scene of animated item visuals that was ever loaded: one entity a scene goes on asking for it.</summary>
[InGroup<InitializationGroup>]
public sealed class ItemsViewCacheSystem : SystemBase
{
    readonly Dictionary<Hash128, Entity> cached = new(8);
    Query visuals = null!;

    protected override void OnCreate()
    {
        World.AddBuffer<ItemViewCacheSingleton>(World.Create());
        Require(Query().All<SceneTag, SceneSection, TemplateResult, TemplateRequest>().IncludeDisabled(), nameof(TemplateResult));
        visuals = Query().All<SceneTag, SceneSection, TemplateResult, TemplateRequest>().All<AnimatedPickupVisual>();
    }

    protected override void OnUpdate()
    {
        using var all = visuals.Copy();
        foreach (var visual in all)
        {
            var section = World.Get<SceneSection>(visual);
            if (cached.ContainsKey(section.SceneGUID)) continue;
            var cache = cached[section.SceneGUID] = World.Create(World.Get<SceneTag>(visual));
            World.SingletonBuffer<ItemViewCacheSingleton>().Add(new ItemViewCacheSingleton { CacheEntity = cache });
            World.Add(cache, section);
            World.Add(cache, World.Get<TemplateResult>(visual));
            World.Add(cache, World.Get<TemplateRequest>(visual));
        }
    }
}
