using Pexa.Client.Rendering;
using Pexa.Common.Character;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>On the root of something that must be drawn on the renderer's layer, with all its parts.</summary>
public struct ChangeRenderLayerTag : IComponent;

/// <summary>Marks the bodies of the menu's heroes and the pickup's visual.</summary>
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

/// <summary>Keeps all that is marked on the renderer's layer, and out of the shadows of the scene around it.</summary>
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
        var isThere = World.TryGet(part, out RenderFilterSettings filter) && filter.Layer == Filter.Layer;
        if (World.Has<RenderMesh>(part) && !isThere)
            commands.Add(part, Filter);
    }
}
