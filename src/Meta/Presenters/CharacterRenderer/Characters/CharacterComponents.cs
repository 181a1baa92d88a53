using Pexa.Common.Character;

namespace Pexa.Meta.CharacterRenderer;

public record struct SetCharacterRequest(CharacterParams Params, bool ResetRotation, int Id) : IComponent;

/// <param name="Angle">Angle in degrees.</param>
public record struct RotateCharacterRequest(float Angle, int Id) : IComponent;

public record struct DestroyCharacterRequest(int Id) : IComponent;

/// <summary>
/// Element of the world's only list of hero slots: the slot's view entity, or null if the slot was never set.
/// </summary>
public record struct CharacterData(Entity Value) : IBufferElement;

/// <summary>What a slot should show. This component is on the slot's view entity.</summary>
public record struct CharacterSkinData(CharacterParams Params) : IComponent;

/// <summary>What a slot shows at present. This component is on the slot's view entity.</summary>
public struct CharacterViewData : IComponent
{
    public Entity Character;
    public int? SkinId;
    public int MenuStanceId;

    /// <summary>Set by a <see cref="SetCharacterRequest"/>, and cleared when the new hero is created.</summary>
    public bool Enabled;
}

public static class CharacterUtils
{
    /// <summary>Returns the view entity of a slot; null if the slot was never set.</summary>
    public static Entity ViewOf(this World world, int slot)
    {
        var slots = world.SingletonBuffer<CharacterData>();
        return (uint)slot < (uint)slots.Length ? slots[slot].Value : Entity.Null;
    }

    /// <summary>Returns the hero in a slot. If there is none, the returned entity doesn't exist.</summary>
    public static Entity HeroOf(this World world, int slot) =>
        world.TryGet(world.ViewOf(slot), out CharacterViewData view) ? view.Character : Entity.Null;

    /// <summary>
    /// Returns a hero's body, which carries the animator. While the body loads, the returned entity doesn't exist.
    /// </summary>
    public static Entity BodyOf(this World world, Entity hero) =>
        world.TryGet(hero, out ActualSkinData skin) ? skin.GradeEntity : Entity.Null;

    public static void RemoveCharacter(ref CharacterViewData view, World world, CommandBuffer commands)
    {
        if (world.Exists(view.Character))
        {
            if (world.BodyOf(view.Character) is var body && world.Exists(body))
                commands.Destroy(body);
            commands.Destroy(view.Character);
        }
        view = default;
    }
}
