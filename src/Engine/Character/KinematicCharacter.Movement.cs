using System.Numerics;
using Engine.Physics;

namespace Engine.Character;

public readonly ref partial struct KinematicCharacter
{
    /// <summary>Moves the character by its relative velocity. It slides along obstacles, and is pushed out of colliders
    /// that it overlaps.</summary>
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
            if (!SweepHits(context, ref callbacks, direction * length, default, out var found))
            {
                Transform.Position += direction * length;
                return;
            }
            var distance = length * found.Fraction;
            Transform.Position += direction * distance;
            length -= distance;

            var hit = HitOf(found);
            var touch = NewHit(hit, callbacks.IsGroundedOnHit(context, this, hit, GroundingEvaluation.MovementHit));
            Push(context, ref callbacks, hit);
            callbacks.OnMovementHit(context, this, ref touch, ref direction, ref length, intent, distance);
            touch.CharacterVelocityAfterHit = Body.RelativeVelocity;
            Hits.Add(touch);
        }
    }

    /// <summary>Normalises a vector. The result is zero if the vector is so short that its direction means
    /// nothing.</summary>
    static Vector3 Direction(Vector3 velocity)
    {
        var length = velocity.Length();
        return length > 1e-6f ? velocity / length : Vector3.Zero;
    }

    /// <summary>Passes a part of the character's speed on to a loose body that it runs into.</summary>
    void Push<T>(CharacterUpdateContext context, ref T callbacks, in SurfaceHit hit)
        where T : ICharacterCallbacks, allows ref struct
    {
        if (
            !Properties.SimulateDynamicBody
            || !context.World.TryGet(hit.Entity, out PhysicsMass other)
            || other.Inverse == 0
        )
            return;
        var own = Properties.Mass;
        var theirs = other.Mass;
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

    /// <summary>Climbs a step if the settings allow it. Otherwise the character slides along the obstacle.</summary>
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

    /// <summary>Tries to climb a step by moving up, forward and down. If that ends on flat ground that is no higher
    /// than a step, the character stays there.</summary>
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
        var stepUp = up * settings.MaxStepHeight;
        var freeUpwards = SweepHits(context, ref callbacks, stepUp, default, out var ceiling) ? ceiling.Fraction : 1;
        Transform.Position += stepUp * freeUpwards;

        // The least distance takes the lower end of the capsule over the edge even if the character barely moves.
        var advance = MathF.Max(length, settings.ExtraStepChecksDistance);
        var freeForward = SweepHits(context, ref callbacks, forward * advance, default, out var wall)
            ? wall.Fraction
            : 1;
        var moved = freeForward * advance;
        Transform.Position += forward * moved;
        if (
            moved > 1e-4f
            && SweepHits(context, ref callbacks, -stepUp * freeUpwards, default, out var top)
            && callbacks.IsGroundedOnHit(context, this, HitOf(top), GroundingEvaluation.StepUpHit)
            && Vector3.Dot(Transform.Position - stepUp * (freeUpwards * top.Fraction) - start, up) > 1e-3f
        )
        {
            Transform.Position -= stepUp * (freeUpwards * top.Fraction);
            length = MathF.Max(0, length - moved);
            return true;
        }
        Transform.Position = start;
        return false;
    }

    /// <summary>Removes from a velocity what leads into the surfaces touched so far, of which the last is new. On the
    /// ground the velocity follows the ground, and walls only turn it sideways.</summary>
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

        // In a corner of two surfaces the character can only move along both of them, and where three meet, not at all.
        // The ground is one of them: a character that walks into a corner of walls stops, and doesn't climb it.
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

    /// <summary>Turns a velocity so that it runs along a surface.</summary>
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

        // From one ground to the next, the direction seen from above and the speed stay the same.
        var side = Vector3.Cross(Flat(velocity, up), up);
        var uphill = Direction(Vector3.Cross(hit.Normal, side));
        if (uphill == Vector3.Zero)
            return Flat(velocity, hit.Normal);
        if (Vector3.Dot(uphill, velocity) < 0)
            uphill = -uphill;
        return uphill * Flat(velocity, ground).Length();
    }

    /// <summary>Pushes the character out of colliders that it overlaps, the deepest first. Ground pushes it straight
    /// up, so that it never drifts down a slope.</summary>
    void Decollide<T>(CharacterUpdateContext context, ref T callbacks)
        where T : ICharacterCallbacks, allows ref struct
    {
        for (var i = 0; i < Properties.MaxOverlapDecollisionIterations; i++)
        {
            if (!context.Physics.Run(SearchNear(context, 0)))
                return;
            var found = false;
            foreach (var overlap in context.Search.Hits)
            {
                // The hits are sorted by distance, so the deepest overlap comes first.
                if (overlap.Fraction > -CollisionOffset * 0.1f)
                    break;
                var hit = HitOf(overlap);
                if (!callbacks.CanCollideWithHit(context, this, hit))
                    continue;
                var grounds = callbacks.IsGroundedOnHit(context, this, hit, GroundingEvaluation.OverlapDecollision);
                var up = Body.GroundingUp;
                var slope = Vector3.Dot(up, hit.Normal);

                // The edge of a low step counts as ground, but may touch from the side. The way out straight up would
                // then be endless, so the character is pushed along the normal.
                var pushesUp = grounds && slope > Properties.MaxGroundedSlopeDotProduct;
                Transform.Position -= pushesUp ? up * (overlap.Fraction / slope) : hit.Normal * overlap.Fraction;
                Hits.Add(NewHit(hit, grounds));
                found = true;
                break;
            }
            if (!found)
                return;
        }
    }
}
