using Engine.Scenes;

namespace Pexa.Common.Character;

/// <summary>Element of the singleton list of entities that keep views loaded.</summary>
public interface IViewCacheEntry : IBufferElement
{
    Entity CacheEntity { get; set; }
}

/// <summary>Marks views with the template that they were made from.</summary>
public static class ViewOrigin
{
    /// <summary>Notes on a view from which template it was made, so that the cache finds it.</summary>
    public static void AddOrigin(this CommandBuffer commands, Entity view, TemplateRequest request, TemplateResult made)
    {
        commands.Add(view, new SceneTag(made.Root));
        commands.Add(view, new SceneSection(request.Template.Id));
        commands.Add(view, request);
        commands.Add(view, made);
    }
}

/// <summary>Keeps the scenes of certain views loaded: for each scene that was ever loaded, it creates an entity that
/// goes on requesting the scene.</summary>
public abstract class ViewCacheSystem<TView, TEntry> : SystemBase
    where TEntry : struct, IViewCacheEntry
{
    readonly Dictionary<Hash128, Entity> _cached = new(12);
    Query _views = null!;

    protected override void OnCreate()
    {
        World.AddBuffer<TEntry>(World.Create());
        Require(
            Query().All<SceneTag, SceneSection, TemplateResult, TemplateRequest>().IncludeDisabled(),
            nameof(TemplateResult)
        );
        _views = Query().All<SceneTag, SceneSection, TemplateResult, TemplateRequest>().All<TView>();
    }

    protected override void OnUpdate()
    {
        using var all = _views.Copy();
        foreach (var view in all)
        {
            var section = World.Get<SceneSection>(view);
            if (_cached.ContainsKey(section.SceneGUID))
                continue;
            var cache = _cached[section.SceneGUID] = World.Create(World.Get<SceneTag>(view));
            World.SingletonBuffer<TEntry>().Add(new TEntry { CacheEntity = cache });
            World.Add(cache, section);
            World.Add(cache, World.Get<TemplateResult>(view));
            World.Add(cache, World.Get<TemplateRequest>(view));
        }
    }
}
