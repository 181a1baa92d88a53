using Pexa.Common.Character;

namespace Pexa.Meta.CharacterRenderer;

public record struct SetCharacterRequest(CharacterParams Params, bool ResetRotation, int Id) : IComponent;

/// <param name="Angle">Degrees.</param>
public record struct RotateCharacterRequest(float Angle, int Id) : IComponent;

public record struct DestroyCharacterRequest(int Id) : IComponent;

/// <summary>One list a world: for each slot its view entity, or null where the slot was never set.</summary>
public record struct CharacterData(Entity Value) : IBufferElement;

/// <summary>On a slot's view entity: what it should show.</summary>
public record struct CharacterSkinData(CharacterParams Params) : IComponent;

/// <summary>On a slot's view entity: what it shows.</summary>
public struct CharacterViewData : IComponent
{
    public Entity Character;
    public int? SkinId;
    public int MenuStanceId;

    /// <summary>A set request waits to be looked at.</summary>
    public bool Enabled;
}

public static class CharacterUtils
{
    /// <summary>The view entity of a slot; null for one that was never set.</summary>
    public static Entity ViewOf(this World world, int slot)
    {
        var slots = world.SingletonBuffer<CharacterData>();
        return (uint)slot < (uint)slots.Length ? slots[slot].Value : Entity.Null;
    }

    /// <summary>The hero of a slot; an entity that does not exist where there is none.</summary>
    public static Entity HeroOf(this World world, int slot) =>
        world.TryGet(world.ViewOf(slot), out CharacterViewData view) ? view.Character : Entity.Null;

    /// <summary>A hero's body, which carries the animator; an entity that does not exist while it loads.</summary>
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
