/*
 * Applies requested render layers to the parts of character bodies, and frees the materials that
 * UpdateMetaShaderSystem registers for single parts. The first system compares the wished layer
 * with the last one applied, so a body is walked only on a change. The second finds parts by their
 * leftover NeedToDisposeMaterial record, and on stopping it also frees the materials of parts that
 * still exist.
 */
namespace Pexa.Client.Character;

/// <summary>Moves bodies to the render layer that their characters ask for.</summary>
[InGroup<PresentationGroup>]
[Before<SetOutlineSystem>]
[RunsIn(WorldKind.Client)]
public sealed class SetRenderFilterSettingsSystem : SystemBase
{
    Query _characters = null!;

    protected override void OnCreate() =>
        Require(_characters = Query().All<ActualSkinData, RenderFilterSettingsLayerUpdater>(), "a character");

    protected override void OnUpdate()
    {
        foreach (var row in _characters)
        {
            ref var wish = ref row.Get<RenderFilterSettingsLayerUpdater>();
            var body = row.Get<ActualSkinData>().GradeEntity;
            // Layer 0 means that nothing was asked for, so the body keeps its layer.
            if (wish.Layer == 0 || wish.Layer == wish.PreviousLayer)
                continue;
            if (!World.Exists(body))
                return; // still loading; the others wait with it
            // Written through the ref, so the next update sees the wish as done.
            wish.PreviousLayer = wish.Layer;
            foreach (var part in World.TryBuffer<LinkedEntity>(body))
                if (World.Has<RenderFilterSettings>(part.Value))
                    World.Get<RenderFilterSettings>(part.Value).Layer = wish.Layer;
        }
    }
}

/// <summary>Unregisters the materials that were made for single parts of bodies, once those parts are gone.</summary>
[InGroup<PresentationGroup>(Last = true)]
[RunsIn(WorldKind.Client)]
public sealed class CleanupCharacterRuntimeMaterial : SystemBase
{
    Query _gone = null!,
        _all = null!;

    protected override void OnCreate()
    {
        // A record without the alive tag belongs to a part that is gone.
        _gone = Query().All<NeedToDisposeMaterial>().Absent<NeedToDisposeMaterialAliveTag>();
        Require(_all = Query<NeedToDisposeMaterial>(), nameof(NeedToDisposeMaterial));
        Require<RenderSceneLink>();
    }

    protected override void OnUpdate()
    {
        if (_gone.IsEmpty)
            return;
        // Works on a copy because removing the record takes the entity out of the query.
        using var owners = _gone.Copy();
        foreach (var owner in owners)
        {
            World
                .Singleton<RenderSceneLink>()
                .Scene.Materials.Unregister(World.Get<NeedToDisposeMaterial>(owner).MaterialID);
            // The record goes last, since it holds the ID needed to unregister the material.
            World.Remove<NeedToDisposeMaterial>(owner);
        }
    }

    protected override void OnStopRunning()
    {
        // The scene link may already be gone at this point, and then there is no registry left to
        // reach.
        if (!World.TrySingleton(out RenderSceneLink link))
            return;
        foreach (var row in _all)
            link.Scene.Materials.Unregister(row.Get<NeedToDisposeMaterial>().MaterialID);
    }
}
