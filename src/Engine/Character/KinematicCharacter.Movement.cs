using System.Numerics;
using Engine.Physics;

namespace Engine.Character;

public readonly ref partial struct KinematicCharacter
{
    /// <summary>Moves by the relative velocity, stops and slides at what is in the way, and gets out of what
    /// overlaps.</summary>
    public void MoveAndDecollide<T>(CharacterUpdateContext context, T callbacks)
        where T : ICharacterCallbacks, allows ref struct
    {
        if (Properties.DetectMovementCollisions)
            Move(context, ref callbacks);
        else
            Transform.Position += Body.RelativeVelocity * Body.LastPhysicsUpdateDeltaTime;
        if (Properties.DecollideFromOverlaps)
            Decollide(context, ref callbacks);
    }

    void Move<T>(CharacterUpdateContext context, ref T callbacks)
        where T : ICharacterCallbacks, allows ref struct
    {
        var intent = Direction(Body.RelativeVelocity);
        if (Body.IsGrounded && Vector3.Dot(Body.RelativeVelocity, Body.GroundHit.Normal) < 0)
            callbacks.ProjectVelocityOnHits(
                context,
                this,
                ref Body.RelativeVelocity,
                ref Body.IsGrounded,
                ref Body.GroundHit,
                VelocityProjectionHits.Span,
                intent
            );

        var direction = Direction(Body.RelativeVelocity);
        var length = Body.RelativeVelocity.Length() * Body.LastPhysicsUpdateDeltaTime;
        for (var i = 0; i < Properties.MaxContinuousCollisionsIterations && length > 1e-6f; i++)
        {
            if (!Meets(context, ref callbacks, direction * length, default, out var found))
            {
                Transform.Position += direction * length;
                return;
            }
            var distance = length * found.Fraction;
            Transform.Position += direction * distance;
            length -= distance;

            var hit = HitOf(found);
            var touch = Touch(hit, callbacks.IsGroundedOnHit(context, this, hit, GroundingEvaluation.MovementHit));
            Push(context, ref callbacks, hit);
            callbacks.OnMovementHit(context, this, ref touch, ref direction, ref length, intent, distance);
            touch.CharacterVelocityAfterHit = Body.RelativeVelocity;
            Hits.Add(touch);
        }
    }

    /// <summary>Zero where a vector is too short for its direction to mean anything, as between two like
    /// surfaces.</summary>
    static Vector3 Direction(Vector3 velocity)
    {
        var length = velocity.Length();
        return length > 1e-6f ? velocity / length : Vector3.Zero;
    }

    /// <summary>Hands a part of the character's speed to a loose body that it runs into.</summary>
    void Push<T>(CharacterUpdateContext context, ref T callbacks, in SurfaceHit hit)
        where T : ICharacterCallbacks, allows ref struct
    {
        if (
            !Properties.SimulateDynamicBody
            || !context.World.TryGet(hit.Entity, out PhysicsMass other)
            || other.Inverse == 0
        )
            return;
        var (own, theirs) = (Properties.Mass, other.Mass);
        callbacks.OverrideDynamicHitMasses(context, this, ref own, ref theirs, hit);
        var speed = context.World.TryGet(hit.Entity, out PhysicsVelocity velocity) ? velocity.Linear : Vector3.Zero;
        var into = Vector3.Dot(Body.RelativeVelocity + Body.ParentVelocity - speed, hit.Normal);
        if (into >= 0 || own + theirs <= 0)
            return;
        DeferredImpulses.Add(
            new DeferredImpulse
            {
                OnEntity = hit.Entity,
                LinearVelocityChange = hit.Normal * (into * own / (own + theirs)),
            }
        );
    }

    /// <summary>Climbs a step where the settings allow it, and slides along what stops the character
    /// otherwise.</summary>
    public void DefaultMovementHit<T>(
        CharacterUpdateContext context,
        T callbacks,
        ref CharacterHit hit,
        ref Vector3 remainingDirection,
        ref float remainingLength,
        Vector3 originalVelocityDirection,
        float hitDistance,
        in StepAndSlopeSettings settings
    )
        where T : ICharacterCallbacks, allows ref struct
    {
        if (
            settings.StepHandling
            && Body.IsGrounded
            && !hit.IsGroundedOnHit
            && StepUp(context, ref callbacks, hit, remainingDirection, ref remainingLength, settings)
        )
            return;

        VelocityProjectionHits.Add(
            new VelocityProjectionHit
            {
                Entity = hit.Entity,
                RigidBodyIndex = hit.RigidBodyIndex,
                ColliderKey = hit.ColliderKey,
                Position = hit.Position,
                Normal = hit.Normal,
                Material = hit.Material,
                IsGroundedOnHit = hit.IsGroundedOnHit,
            }
        );
        var before = Body.RelativeVelocity.Length();
        callbacks.ProjectVelocityOnHits(
            context,
            this,
            ref Body.RelativeVelocity,
            ref Body.IsGrounded,
            ref Body.GroundHit,
            VelocityProjectionHits.Span,
            originalVelocityDirection
        );
        remainingLength *= before > 0 ? Body.RelativeVelocity.Length() / before : 0;
        remainingDirection = Direction(Body.RelativeVelocity);
    }

    /// <summary>Up, forward, down: where that ends on flat ground no higher than a step, the character has climbed
    /// it.</summary>
    bool StepUp<T>(
        CharacterUpdateContext context,
        ref T callbacks,
        in CharacterHit hit,
        Vector3 direction,
        ref float length,
        in StepAndSlopeSettings settings
    )
        where T : ICharacterCallbacks, allows ref struct
    {
        var up = Body.GroundingUp;
        var forward = Direction(Flat(direction, up));
        if (forward == Vector3.Zero || Vector3.Dot(Flat(hit.Normal, up), forward) >= 0)
            return false;
        var start = Transform.Position;
        var rise = up * settings.MaxStepHeight;
        var free = Meets(context, ref callbacks, rise, default, out var ceiling) ? ceiling.Fraction : 1;
        Transform.Position += rise * free;

        // The extra way takes the capsule's foot over the edge even when the character barely moves.
        var advance = MathF.Max(length, settings.ExtraStepChecksDistance);
        var open = Meets(context, ref callbacks, forward * advance, default, out var wall) ? wall.Fraction : 1;
        var moved = open * advance;
        Transform.Position += forward * moved;
        if (
            moved > 1e-4f
            && Meets(context, ref callbacks, -rise * free, default, out var top)
            && callbacks.IsGroundedOnHit(context, this, HitOf(top), GroundingEvaluation.StepUpHit)
            && Vector3.Dot(Transform.Position - rise * (free * top.Fraction) - start, up) > 1e-3f
        )
        {
            Transform.Position -= rise * (free * top.Fraction);
            length = MathF.Max(0, length - moved);
            return true;
        }
        Transform.Position = start;
        return false;
    }

    /// <summary>Takes from a velocity what leads into the surfaces touched so far; the last of them is the new one. On
    /// the ground the speed follows the ground, and walls turn it only sideways.</summary>
    public void DefaultProjectVelocity(
        ref Vector3 velocity,
        ref bool isGrounded,
        ref SurfaceHit groundHit,
        ReadOnlySpan<VelocityProjectionHit> hits,
        Vector3 originalVelocityDirection,
        bool constrainToGroundPlane
    )
    {
        if (hits.IsEmpty)
            return;
        ref readonly var last = ref hits[^1];
        var up = Body.GroundingUp;
        var wasGrounded = isGrounded;
        if (last.IsGroundedOnHit)
        {
            isGrounded = true;
            groundHit = new SurfaceHit
            {
                Entity = last.Entity,
                RigidBodyIndex = last.RigidBodyIndex,
                ColliderKey = last.ColliderKey,
                Position = last.Position,
                Normal = last.Normal,
                Material = last.Material,
            };
        }
        if (Vector3.Dot(velocity, last.Normal) < 0)
            velocity = Slide(velocity, last, groundHit.Normal, up, wasGrounded, constrainToGroundPlane);

        // In a corner only the line along both surfaces is left, and where three meet, nothing. The ground is one of
        // them: who walks into a corner of walls stops and doesn't climb it.
        for (var i = hits.Length - 2; i >= 0; i--)
        {
            if (Vector3.Dot(velocity, hits[i].Normal) >= -1e-4f * velocity.Length())
                continue;
            if (constrainToGroundPlane && wasGrounded && !last.IsGroundedOnHit && !hits[i].IsGroundedOnHit)
            {
                velocity = Vector3.Zero;
                return;
            }
            var crease = Direction(Vector3.Cross(hits[i].Normal, last.Normal));
            velocity = crease == Vector3.Zero ? Flat(velocity, hits[i].Normal) : crease * Vector3.Dot(velocity, crease);
            foreach (ref readonly var other in hits)
                if (Vector3.Dot(velocity, other.Normal) < -1e-3f * velocity.Length())
                {
                    velocity = Vector3.Zero;
                    return;
                }
        }
        if (Vector3.Dot(velocity, originalVelocityDirection) < 0)
            velocity = Vector3.Zero;
    }

    static Vector3 Slide(
        Vector3 velocity,
        in VelocityProjectionHit hit,
        Vector3 ground,
        Vector3 up,
        bool wasGrounded,
        bool constrain
    )
    {
        if (!constrain || !wasGrounded)
            return Flat(velocity, hit.Normal);
        if (!hit.IsGroundedOnHit)
        {
            var along = Direction(Vector3.Cross(ground, hit.Normal));
            return along * Vector3.Dot(velocity, along);
        }

        // From ground to ground the way keeps its direction seen from above, and its speed.
        var side = Vector3.Cross(Flat(velocity, up), up);
        var uphill = Direction(Vector3.Cross(hit.Normal, side));
        if (uphill == Vector3.Zero)
            return Flat(velocity, hit.Normal);
        if (Vector3.Dot(uphill, velocity) < 0)
            uphill = -uphill;
        return uphill * Flat(velocity, ground).Length();
    }

    /// <summary>Pushes the character out of what it stands in, deepest first; off the ground straight up, so that it
    /// never drifts down a slope.</summary>
    void Decollide<T>(CharacterUpdateContext context, ref T callbacks)
        where T : ICharacterCallbacks, allows ref struct
    {
        for (var i = 0; i < Properties.MaxOverlapDecollisionIterations; i++)
        {
            if (!context.Physics.Run(Touching(context, 0)))
                return;
            var found = false;
            foreach (var overlap in context.Search.Hits)
            {
                // Nearest first means deepest first.
                if (overlap.Fraction > -CollisionOffset * 0.1f)
                    break;
                var hit = HitOf(overlap);
                if (!callbacks.CanCollideWithHit(context, this, hit))
                    continue;
                var grounds = callbacks.IsGroundedOnHit(context, this, hit, GroundingEvaluation.OverlapDecollision);
                var up = Body.GroundingUp;
                var slope = Vector3.Dot(up, hit.Normal);

                // The edge of a low step counts as ground, but it may touch from the side. Straight up, the way out is endless there.
                var pushesUp = grounds && slope > Properties.MaxGroundedSlopeDotProduct;
                Transform.Position -= pushesUp ? up * (overlap.Fraction / slope) : hit.Normal * overlap.Fraction;
                Hits.Add(Touch(hit, grounds));
                found = true;
                break;
            }
            if (!found)
                return;
        }
    }
}
