/*
 * Compares, for each slot, the wanted hero in CharacterSkinData with the one recorded in
 * CharacterViewData. On a mismatch the old hero is removed at once from the view, and a new one is
 * instantiated as soon as its content is ready. Entities are created and destroyed through one
 * command buffer that is played back after the loop, so the query isn't disturbed.
 */
using Engine.Animation;
using Engine.Transforms;
using Pexa.Common.Animation;
using Pexa.Common.Character;
using Pexa.Common.Player;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>
/// Creates a new hero when a slot asks for another one than it shows, and keeps all heroes in their menu stances.
/// </summary>
[InGroup<CharacterRendererUpdateGroup>]
public sealed class CreateMetaCharacterSystem : SystemBase
{
    const int MenuStancesMaxCount = 6;

    static readonly ParameterKey InGameMenu = new("InGameMenu");
    static readonly ParameterKey InGameMenuStanceId = new("InGameMenuStanceId");

    protected override void OnCreate()
    {
        Require<BaseCharacterLink>();
        Require<CharacterSkinReferenceMapBlob>();
    }

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        foreach (var row in World.Query<CharacterSkinData, CharacterViewData>())
        {
            var wanted = row.Get<CharacterSkinData>().Params;
            ref var view = ref row.Get<CharacterViewData>();
            // Only the hero's id counts here; a new grade of the same hero is set on the existing
            // entity by CharacterRequestSystem. A slot emptied by a removal has Enabled false and
            // stays empty until the next request.
            if (!view.Enabled || view.SkinId == wanted.Skin.Id)
            {
                KeepInStance(view);
                continue;
            }
            CharacterUtils.RemoveCharacter(ref view, World, commands);
            // RemoveCharacter has reset the whole view, so the request must be marked again. If
            // the content isn't ready, SkinId stays null and the next update tries again.
            view.Enabled = true;
            if (World.Singleton<RendererContent>().IsReady(wanted.Skin))
                Create(row.Entity, wanted, commands);
        }
        commands.Playback();
    }

    void Create(Entity slot, in CharacterParams wanted, CommandBuffer commands)
    {
        var hero = commands.Instantiate(World.Singleton<BaseCharacterLink>().MetaBaseCharacter);
        commands.Set(hero, wanted.Skin);
        commands.Set(hero, new LocalTransform(wanted.Position, Quaternion.Identity));
        // The view is set through the same buffer as the hero, since the hero only becomes a real
        // entity at playback. Enabled is left false, which ends the request.
        commands.Set(
            slot,
            new CharacterViewData
            {
                Character = hero,
                SkinId = wanted.Skin.Id,
                MenuStanceId = Random.Shared.Next(MenuStancesMaxCount),
            }
        );
    }

    /// <summary>Sets the stance in every frame, since each new grade comes with a new animator.</summary>
    void KeepInStance(in CharacterViewData view)
    {
        if (!World.Exists(view.Character))
            return;
        var parameters = World.Buffer<SetAnimationParameter>(view.Character);
        parameters.SetParameterValue(InGameMenu, true);
        parameters.SetParameterValue(InGameMenuStanceId, view.MenuStanceId);
    }
}
