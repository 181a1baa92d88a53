using Engine.Entities;
using Engine.Rendering;
using Pexa.Common.Character;

namespace Pexa.Client.Character;

/// <summary>Moves bodies to the layer that their characters ask for.</summary>
[InGroup<PresentationGroup>]
[Before<SetOutlineSystem>]
[RunsIn(WorldKind.Client)]
public sealed class SetRenderFilterSettingsSystem : SystemBase
{
    Query characters = null!;

    protected override void OnCreate() =>
        Require(characters = Query().All<ActualSkinData, RenderFilterSettingsLayerUpdater>(), "a character");

    protected override void OnUpdate()
    {
        foreach (var row in characters)
        {
            ref var wish = ref row.Get<RenderFilterSettingsLayerUpdater>();
            var body = row.Get<ActualSkinData>().GradeEntity;
            if (wish.Layer == 0 || wish.Layer == wish.PreviousLayer)
                continue;
            if (!World.Exists(body))
                return; // still loading; the others wait with it
            wish.PreviousLayer = wish.Layer;
            foreach (var part in World.TryBuffer<LinkedEntity>(body))
                if (World.Has<RenderFilterSettings>(part.Value))
                    World.Get<RenderFilterSettings>(part.Value).Layer = wish.Layer;
        }
    }
}

/// <summary>Frees the materials that single parts of bodies had to themselves.</summary>
[InGroup<PresentationGroup>(Last = true)]
[RunsIn(WorldKind.Client)]
public sealed class CleanupCharacterRuntimeMaterial : SystemBase
{
    Query gone = null!,
        all = null!;

    protected override void OnCreate()
    {
        gone = Query().All<NeedToDisposeMaterial>().Absent<NeedToDisposeMaterialAliveTag>();
        Require(all = Query<NeedToDisposeMaterial>(), nameof(NeedToDisposeMaterial));
        Require<RenderSceneLink>();
    }

    protected override void OnUpdate()
    {
        if (gone.IsEmpty)
            return;
        using var owners = gone.Copy();
        foreach (var owner in owners)
        {
            World
                .Singleton<RenderSceneLink>()
                .Scene.Materials.Unregister(World.Get<NeedToDisposeMaterial>(owner).MaterialID);
            World.Remove<NeedToDisposeMaterial>(owner);
        }
    }

    protected override void OnStopRunning()
    {
        if (!World.TrySingleton(out RenderSceneLink link))
            return;
        foreach (var row in all)
            link.Scene.Materials.Unregister(row.Get<NeedToDisposeMaterial>().MaterialID);
    }
}
