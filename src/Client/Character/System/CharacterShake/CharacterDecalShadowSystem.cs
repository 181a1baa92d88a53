using Engine.Physics;
using Pexa.Common.Enums;

namespace Pexa.Client.Character;

/// <summary>Links a character to its blob shadow.</summary>
public struct DecalShadowLink : IComponent, ICleanup
{
    public Entity Link;
}

/// <summary>Draws a soft shadow right below each character, if the player's quality preset asks for it.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class CharacterDecalShadowSystem : SystemBase
{
    const float Reach = 9;

    Query _with = null!,
        _without = null!,
        _gone = null!;

    protected override void OnCreate()
    {
        _with = Query().All<DecalShadowLink, HasDecalShadowComponent>();
        _without = Query().Off<HasDecalShadowComponent>().Absent<DecalShadowLink>();
        _gone = Query().All<DecalShadowLink>().Absent<CharacterTag>();
        Require<PresetSingleton>();
        Require<DecalShadowHolder>();
    }

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        if (World.Singleton<PresetSingleton>().EnableDecalShadows)
            foreach (var row in _without)
            {
                var shadow = commands.Instantiate(World.Singleton<DecalShadowHolder>().TemplateEntity);
                commands.Add(shadow, new Parent(row.Entity));
                // Else all new shadows would be drawn at the origin once, until the next frame moves them.
                if (row.Has<LocalToWorld>())
                    commands.Add(shadow, row.Get<LocalToWorld>());
                commands.Add(row.Entity, new DecalShadowLink { Link = shadow });
                commands.SetEnabled<HasDecalShadowComponent>(row.Entity, true);
            }
        else
            foreach (var row in _with)
            {
                commands.SetEnabled<HasDecalShadowComponent>(row.Entity, false);
                Remove(row, commands);
            }
        foreach (var row in _gone)
            Remove(row, commands);
        commands.Playback();
        if (!World.TrySingleton(out WorldContext context))
            return;
        foreach (var row in _with)
            if (row.Has<LocalTransform>())
                Lower(row.Get<DecalShadowLink>().Link, row.Get<LocalTransform>().Position, context.PhysicsWorld);
    }

    /// <summary>Moves a shadow to the ground below its owner. The deeper the ground, the smaller and fainter the
    /// shadow.</summary>
    void Lower(Entity shadow, Vector3 owner, PhysicsWorld physics)
    {
        if (!World.Has<RenderDecal>(shadow) || !World.Has<LocalTransform>(shadow))
            return;
        var top = owner + new Vector3(0, 0.3f, 0);
        var depth = physics.CastRay(top, top - new Vector3(0, Reach, 0), ItemLayers.Scenery, out var hit)
            ? owner.Y - hit.Position.Y
            : Reach;
        World.Get<LocalTransform>(shadow).Position = new Vector3(0, -depth, 0);
        var template = World.Get<RenderDecal>(World.Singleton<DecalShadowHolder>().TemplateEntity);
        var near = Math.Clamp(1 - depth / Reach, 0, 1);
        World.Get<RenderDecal>(shadow) = new RenderDecal(
            template.Size * new Vector3(0.5f + 0.5f * near, 1, 0.5f + 0.5f * near),
            template.Color.WithAlpha(template.Color.A * near)
        );
    }

    static void Remove(Row row, CommandBuffer commands)
    {
        commands.Destroy(row.Get<DecalShadowLink>().Link);
        commands.Remove<DecalShadowLink>(row.Entity);
    }
}
