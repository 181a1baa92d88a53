using Engine.Animation;
using Engine.Rendering;

namespace Pexa.Common.items.Systems;

/// <summary>Attaches visuals to the views of items as soon as they are loaded. The visuals are removed with the
/// level.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
[Before<TransformGroup>]
public sealed class ItemVisualsLoadSystem : SystemBase
{
    Query _loaded = null!;

    protected override void OnCreate()
    {
        Require<LoadLevelSystemData>();
        Require<WorldContext>();
        Require(
            _loaded = Query()
                .All<VisualLoadRequestMarkComponent, ItemVisualLoadComponent, TemplateResult, TemplateRequest>(),
            nameof(TemplateResult)
        );
    }

    protected override void OnUpdate()
    {
        var scene = World.Singleton<LoadLevelSystemData>().SceneEntity;
        if (!World.Exists(scene))
            return;
        using var commands = World.NewCommands();
        using var views = _loaded.Copy();
        foreach (var view in views)
        {
            var request = World.Get<TemplateRequest>(view);
            var loaded = World.Get<TemplateResult>(view);
            World.Remove<TemplateRequest>(view);
            var visual = World.Instantiate(loaded.Root);
            if (World.Has<CleanUpBuffer>(scene))
                World.Buffer<CleanUpBuffer>(scene).Add(new CleanUpBuffer { Entity = visual });
            World.Add(visual, LocalTransform.Identity);
            World.Add(visual, new Parent(view));

            var load = World.Get<ItemVisualLoadComponent>(view);
            if (World.Has<AnimatorParameter>(visual))
            {
                World.Add(visual, new AnimationParameterBufferLink { Value = load.Character });
                World.Add<AnimatedPickupVisual>(visual);
                World.Add(visual, new WornBy(load.Character));
                World.Add<PredictedAnimator>(visual);
                commands.AddOrigin(visual, request, loaded);
            }
            World.Set(view, new ItemVisualLoadComponent { Parent = load.Parent, Visual = visual });
            World.Add(view, new ItemVisualRootHolderComponent { Root = visual });
        }
        commands.Playback();
    }
}
