/*
 * Two entry points, one for trigger contacts and one for the hits of a character's own movement,
 * find the character, the object and a velocity, and pass them to UpdateCollisionHitData. The
 * object's component holds the record, and the character gets a copy of it.
 */
using Engine.Character;

namespace Pexa.Common.Gameplay.CollisionHitData;

using CollisionHitData = Common.CollisionHitData.CollisionHitData;

/// <summary>Records the hardest impact of a character into an object, on both of them.</summary>
public static class CollisionHitDataInteractionHandler
{
    public static void Execute(in TriggerEvent contact, in TriggerInteractSystem.TriggerContext context)
    {
        var world = context.World;
        var character = contact.EntityA;
        var collider = contact.EntityB;
        if (!world.Has<CollisionHitData>(character) || !world.Has<CollisionHitData>(collider))
            return;
        // A contact may name the two in either order. If neither has a character body, the lookup
        // below fails and nothing is recorded.
        if (!world.Has<KinematicCharacterBody>(character))
            (character, collider) = (collider, character);
        if (world.TryGet(character, out KinematicCharacterBody body))
            UpdateCollisionHitData(world, character, collider, body.RelativeVelocity);
    }

    public static void Execute(
        DynamicBuffer<CharacterHit> hits,
        in TriggerInteractSystem.TriggerContext context,
        Entity character
    )
    {
        foreach (ref var hit in hits)
            if (context.World.Has<CollisionHitData>(hit.Entity))
                UpdateCollisionHitData(context.World, character, hit.Entity, hit.CharacterVelocityBeforeHit);
    }

    /// <summary>Written directly, not through a command buffer, so that of several contacts in a tick the hardest is
    /// kept.</summary>
    static void UpdateCollisionHitData(World world, Entity character, Entity collider, Vector3 velocity)
    {
        ref var data = ref world.Get<CollisionHitData>(collider);
        var speed = velocity.Length();
        // The knockout flag changes only together with the speed, so it describes the hardest
        // impact and not the latest. With a record of 5, impacts at 3, 7 and 7 write once, at the
        // first 7.
        if (data.LastMaxVelocity < speed)
        {
            if (world.TryGet(character, out Knockout knockout))
                data.InKnockout = knockout.IsKnockedOut;
            data.LastMaxVelocity = speed;
        }
        // Copied even if the record stands: a character that hits at 3 an object with a record of
        // 8 gets 8.
        if (world.Has<CollisionHitData>(character))
            world.Get<CollisionHitData>(character) = data;
    }
}
