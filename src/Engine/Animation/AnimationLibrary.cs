using System.Runtime.CompilerServices;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;

namespace Engine.Animation;

/// <summary>An animator and all clips, built for a certain skeleton.</summary>
public sealed class AnimationSet(Skeleton skeleton, AnimatorController controller, Clip[] clips) : IClipSource
{
    readonly Dictionary<Hash128, Clip> byId = clips.ToDictionary(clip => clip.Id);

    public Skeleton Skeleton => skeleton;
    public AnimatorController Controller => controller;
    public IReadOnlyList<Clip> Clips => clips;

    public Clip? Find(Hash128 id) => byId.GetValueOrDefault(id);

    /// <summary>Adds the animator to an entity, in its start state. The entity can replace clips by others.</summary>
    /// <param name="isPredicted">True if the animator advances with the ticks, false if with the frames.</param>
    public void AddTo(World world, Entity entity, bool isPredicted)
    {
        world.AddAnimator(entity, controller);
        world.Add(entity, new ClipOverrides { Clips = new Hash128[controller.Clips.Length], Source = this });
        world.Add<Simulate>(entity);
        if (isPredicted)
            world.Add<PredictedAnimator>(entity);
    }
}

/// <summary>The clips of <c>content/clips</c> and the animators of <c>content/animators</c>. They are read once, and
/// built for each skeleton that needs them.</summary>
public sealed class AnimationLibrary
{
    readonly ContentFolder content;
    readonly Dictionary<string, ClipRecipe> clips = [];
    readonly Dictionary<string, ControllerRecipe> animators = [];
    readonly ConditionalWeakTable<Skeleton, Dictionary<string, AnimationSet>> sets = [];

    public AnimationLibrary(ContentFolder content)
    {
        this.content = content;
        var json = new AuthoredJson();
        foreach (var file in content.Names("clips", "*.json"))
        foreach (var (name, clip) in json.Read<Dictionary<string, ClipRecipe>>(content, $"clips/{file}"))
        {
            clip.File = content.PathOf($"clips/{file}");
            if (!clips.TryAdd(name, clip))
                throw new ContentException($"{clip.File}: there is another clip '{name}' in {clips[name].File}.");
        }
    }

    public IReadOnlyCollection<string> ClipNames => clips.Keys;
    public IReadOnlyDictionary<string, ClipRecipe> Clips => clips;

    public AnimationSet For(Skeleton skeleton, string animator)
    {
        var known = sets.GetOrCreateValue(skeleton);
        if (known.TryGetValue(animator, out var set))
            return set;
        if (!animators.TryGetValue(animator, out var recipe))
        {
            animators[animator] = recipe = new AuthoredJson().Read<ControllerRecipe>(
                content,
                $"animators/{animator}.json"
            );
            recipe.File = content.PathOf($"animators/{animator}.json");
        }
        Clip[] built =
        [
            .. clips
                .AsParallel()
                .AsOrdered()
                .WithDegreeOfParallelism(Workers.Count)
                .Select(clip => clip.Value.Build(clip.Key, skeleton, clips)),
        ];
        return known[animator] = new AnimationSet(skeleton, recipe.Build(animator, built, skeleton), built);
    }
}
