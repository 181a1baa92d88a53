using Engine.Maths;
using Engine.Transforms;
using Pexa.Common.Character;
using Pexa.Common.Palette;
using Pexa.Common.Player;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>
/// Applies the requests of <see cref="CharacterRenderer"/> to the slots: first all rotations, then all new heroes,
/// then all removals. It runs outside the renderer's group, so that heroes can be removed while the group is paused.
/// </summary>
[InGroup<PresentationGroup>]
[After<CharacterRendererUpdateGroup>]
public sealed class CharacterRequestSystem : SystemBase
{
    protected override void OnCreate()
    {
        World.AddBuffer<CharacterData>(World.Create());
        Require<PaletteComponent>();
    }

    protected override void OnUpdate()
    {
        World.Consume<RotateCharacterRequest>(Rotate);
        World.Consume<SetCharacterRequest>(Set);
        World.Consume<DestroyCharacterRequest>(Remove);
    }

    static void Rotate(World world, RotateCharacterRequest request)
    {
        if (world.HeroOf(request.Id) is var hero && world.Exists(hero))
            world.Get<LocalTransform>(hero).Rotation *= Rotations.AboutUp(request.Angle);
    }

    static void Set(World world, SetCharacterRequest request)
    {
        var slot = world.ViewOf(request.Id);
        if (slot.IsNull)
            slot = AddSlot(world, request.Id);
        world.Set(
            slot,
            new CharacterSkinData(request.Params with { Skin = ReplaceUnknown(world, request.Params.Skin) })
        );
        ref var view = ref world.Get<CharacterViewData>(slot);
        view.Enabled = true;
        // A different hero is created by CreateMetaCharacterSystem. Until then the hero in the slot stays unchanged.
        var skin = world.Get<CharacterSkinData>(slot).Params.Skin;
        if (!world.Exists(view.Character) || view.SkinId != skin.Id)
            return;
        world.Set(view.Character, skin);
        if (request.ResetRotation)
            world.Get<LocalTransform>(view.Character).Rotation = Quaternion.Identity;
    }

    /// <summary>Replaces a saved hero or grade that no longer exists, since it would load for ever.</summary>
    static Skin ReplaceUnknown(World world, Skin skin)
    {
        var skins = world.Singleton<CharacterSkinReferenceMapBlob>().Blob;
        if (skins.TryGetValue(skin.Id, out var known) && skin.Grade < known.SkinGradesCount)
            return skin;
        Log.Once(LogLevel.Warning, $"There is no hero {skin.Id} with grade {skin.Grade}; the menus show the default.");
        return new Skin { Id = skins.ContainsKey(skin.Id) ? skin.Id : skins.Keys.Min() };
    }

    static Entity AddSlot(World world, int id)
    {
        var slot = world.Create(new CharacterSkinData());
        world.Add<CharacterViewData>(slot);
        var slots = world.SingletonBuffer<CharacterData>();
        while (slots.Length <= id)
            slots.Add(default);
        slots[id] = new CharacterData(slot);
        return slot;
    }

    static void Remove(World world, DestroyCharacterRequest request)
    {
        if (world.ViewOf(request.Id) is not { IsNull: false } slot)
            return;
        using var commands = world.NewCommands();
        CharacterUtils.RemoveCharacter(ref world.Get<CharacterViewData>(slot), world, commands);
        commands.Playback();
    }
}
