using Engine.Entities;
using Engine.Transforms;
using Pexa.Client.Quality;
using Pexa.Common.Character;
using Pexa.Common.Enums;

namespace Pexa.Client.Character;

/// <summary>On a character: its blob shadow.</summary>
public struct DecalShadowLink : IComponent, ICleanup
{
    public Entity Link;
}

/// <summary>Gives characters a soft shadow right below them, as long as the player wants that.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class CharacterDecalShadowSystem : SystemBase
{
    Query with = null!, without = null!, gone = null!;

    protected override void OnCreate()
    {
        with = Query().All<DecalShadowLink, HasDecalShadowComponent>();
        without = Query().Off<HasDecalShadowComponent>().Absent<DecalShadowLink>();
        gone = Query().All<DecalShadowLink>().Absent<CharacterTag>();
        Require<PresetSingleton>();
        Require<DecalShadowHolder>();
    }

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        if (World.Singleton<PresetSingleton>().EnableDecalShadows)
            foreach (var row in without)
            {
                var shadow = commands.Instantiate(World.Singleton<DecalShadowHolder>().TemplateEntity);
                commands.Add(shadow, new Parent(row.Entity));
                commands.Add(row.Entity, new DecalShadowLink { Link = shadow });
                commands.SetEnabled<HasDecalShadowComponent>(row.Entity, true);
            }
        else
            foreach (var row in with)
            {
                commands.SetEnabled<HasDecalShadowComponent>(row.Entity, false);
                Remove(row, commands);
            }
        foreach (var row in gone) Remove(row, commands);
        commands.Playback();
    }

    static void Remove(Row row, CommandBuffer commands)
    {
        commands.Destroy(row.Get<DecalShadowLink>().Link);
        commands.Remove<DecalShadowLink>(row.Entity);
    }
}
