using Pexa.Client.Rendering;
using Pexa.Common.Character;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>
/// Marks the root of an object that must be drawn on the renderer's layer, together with all its parts.
/// </summary>
public struct ChangeRenderLayerTag : IComponent;

/// <summary>Marks the bodies of the menus' heroes and the visual of the pickup for the renderer's layer.</summary>
[InGroup<CharacterRendererUpdateGroup>]
public sealed class RenderLayerTagSystem : SystemBase
{
    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        foreach (var row in World.Query<MetaCharacterTag, ActualSkinData>())
            Tag(row.Get<ActualSkinData>().GradeEntity, commands);
        if (
            World.TrySingleton(out PickupViewData view)
            && World.TryGet(view.Pickup, out MetaPickupVisualLoadComponent load)
        )
            Tag(load.Visual, commands);
        commands.Playback();
    }

    void Tag(Entity root, CommandBuffer commands)
    {
        if (World.Exists(root) && !World.Has<ChangeRenderLayerTag>(root))
            commands.Add<ChangeRenderLayerTag>(root);
    }
}

/// <summary>
/// Puts all marked objects on the renderer's layer, and keeps them out of the shadows of the scene around them.
/// </summary>
[InGroup<CharacterRendererUpdateGroup>]
[After<RenderLayerTagSystem>]
public sealed class ChangeRenderLayerSystem : SystemBase
{
    static readonly RenderFilterSettings Filter = new()
    {
        Layer = MenuLayer.Index,
        CastsShadow = false,
        ReceivesShadow = false,
    };

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        foreach (var row in Query<ChangeRenderLayerTag>())
        {
            Move(row.Entity, commands);
            foreach (var part in World.TryBuffer<LinkedEntity>(row.Entity))
                Move(part.Value, commands);
        }
        commands.Playback();
    }

    void Move(Entity part, CommandBuffer commands)
    {
        var isOnLayer = World.TryGet(part, out RenderFilterSettings filter) && filter.Layer == Filter.Layer;
        if (World.Has<RenderMesh>(part) && !isOnLayer)
            commands.Add(part, Filter);
    }
}
