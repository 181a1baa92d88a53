using System.Numerics;
using Engine.Entities;
using Engine.Physics;
using Engine.Transforms;

namespace Engine.Character;

/// <summary>One character with its body in place, and the steps that move it. A game calls them each tick in this order:
/// <see cref="Initialize"/>, <see cref="MoveWithParent"/>, <see cref="UpdateGrounding"/>, then sets
/// <see cref="KinematicCharacterBody.RelativeVelocity"/>, then <see cref="PushGround"/>, <see cref="MoveAndDecollide"/>,
/// <see cref="DetectMovingPlatform"/>, <see cref="UpdateParentMomentum"/>.</summary>
public readonly ref partial struct KinematicCharacter
{
    public readonly Entity Entity;
    public readonly ref KinematicCharacterBody Body;
    public readonly ref CharacterBodyProperties Properties;
    public readonly ref LocalTransform Transform;
    public readonly ref PhysicsCollider Collider;
    public readonly DynamicBuffer<CharacterHit> Hits;
    public readonly DynamicBuffer<VelocityProjectionHit> VelocityProjectionHits;
    public readonly DynamicBuffer<DeferredImpulse> DeferredImpulses;
    public readonly DynamicBuffer<StatefulCharacterHit> StatefulHits;

    public KinematicCharacter(in Row row)
    {
        Entity = row.Entity;
        Body = ref row.Get<KinematicCharacterBody>();
        Properties = ref row.Get<CharacterBodyProperties>();
        Transform = ref row.Get<LocalTransform>();
        Collider = ref row.Get<PhysicsCollider>();
        Hits = row.Buffer<CharacterHit>();
        VelocityProjectionHits = row.Buffer<VelocityProjectionHit>();
        DeferredImpulses = row.Buffer<DeferredImpulse>();
        StatefulHits = row.Buffer<StatefulCharacterHit>();
    }

    /// <summary>Gives an entity all that a character's body needs. Its collider is a capsule.</summary>
    public static void AddTo(World world, Entity entity, in LocalTransform place, Collider capsule)
    {
        world.Add(entity, place);
        world.Add(entity, new PhysicsCollider(capsule));
        world.Add(entity, new PhysicsVelocity());
        world.Add(entity, new KinematicCharacterBody());
        world.Add(entity, new CharacterBodyProperties());
        world.AddBuffer<CharacterHit>(entity);
        world.AddBuffer<VelocityProjectionHit>(entity);
        world.AddBuffer<DeferredImpulse>(entity);
        world.AddBuffer<StatefulCharacterHit>(entity);
    }

    /// <summary>Starts the update: forgets the touches of the last one and lifts the character off the ground.</summary>
    public void Initialize<T>(CharacterUpdateContext context, T callbacks, float deltaTime)
        where T : ICharacterCallbacks, allows ref struct => throw new NotImplementedException();

    /// <summary>Carries the character along with its parent.</summary>
    public void MoveWithParent<T>(CharacterUpdateContext context, T callbacks, bool constrainRotationToGroundingUp)
        where T : ICharacterCallbacks, allows ref struct => throw new NotImplementedException();

    /// <summary>Looks for ground under the capsule.</summary>
    public void UpdateGrounding<T>(CharacterUpdateContext context, T callbacks)
        where T : ICharacterCallbacks, allows ref struct => throw new NotImplementedException();

    /// <summary>Lets the character's weight push the loose body that it stands on.</summary>
    public void PushGround(CharacterUpdateContext context, Vector3 gravity, float forceMultiplier = 1) =>
        throw new NotImplementedException();

    /// <summary>Moves by the relative velocity, stops and slides at what is in the way, and gets out of what overlaps.</summary>
    public void MoveAndDecollide<T>(CharacterUpdateContext context, T callbacks)
        where T : ICharacterCallbacks, allows ref struct => throw new NotImplementedException();

    /// <summary>Makes the tracked body under a grounded character its parent, and leaves the parent otherwise.</summary>
    public void DetectMovingPlatform(CharacterUpdateContext context) => throw new NotImplementedException();

    /// <summary>Lets a body carry the character from now on, held at a point in that body's own frame.</summary>
    public void SetOrUpdateParent(CharacterUpdateContext context, Entity parent, Vector3 localAnchor) =>
        throw new NotImplementedException();

    /// <summary>Keeps the character's speed in the world when its parent changed in this update.</summary>
    public void UpdateParentMomentum(CharacterUpdateContext context) => throw new NotImplementedException();

    public void DefaultGroundingUp() => Body.GroundingUp = Transform.Up;

    public bool DefaultIsGroundedOnHit<T>(CharacterUpdateContext context, T callbacks, in SurfaceHit hit,
        GroundingEvaluation evaluation, in StepAndSlopeSettings settings)
        where T : ICharacterCallbacks, allows ref struct => throw new NotImplementedException();

    public void DefaultMovementHit<T>(CharacterUpdateContext context, T callbacks, ref CharacterHit hit,
        ref Vector3 remainingDirection, ref float remainingLength, Vector3 originalVelocityDirection, float hitDistance,
        in StepAndSlopeSettings settings) where T : ICharacterCallbacks, allows ref struct => throw new NotImplementedException();

    public void DefaultProjectVelocity(ref Vector3 velocity, ref bool isGrounded, ref SurfaceHit groundHit,
        ReadOnlySpan<VelocityProjectionHit> hits, Vector3 originalVelocityDirection, bool constrainToGroundPlane) =>
        throw new NotImplementedException();

    /// <summary>Turns a rotation towards another by a share that depends on sharpness and time alone, so the turn looks the same at any tick rate.</summary>
    public static Quaternion TurnTowards(Quaternion from, Quaternion to, float sharpness, float deltaTime) =>
        Quaternion.Slerp(from, to, SharpnessShare(sharpness, deltaTime));

    /// <summary>The share of a distance that is covered in one step.</summary>
    public static float SharpnessShare(float sharpness, float deltaTime) => Math.Clamp(1 - MathF.Exp(-sharpness * deltaTime), 0, 1);
}
