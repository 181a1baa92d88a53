using System.Numerics;
using Engine.Physics;

namespace Engine.Character;

public readonly ref partial struct KinematicCharacter
{
    /// <summary>Looks for ground under the capsule. A character that was on the ground is kept on it.</summary>
    public void UpdateGrounding<T>(CharacterUpdateContext context, T callbacks)
        where T : ICharacterCallbacks, allows ref struct
    {
        if (!Properties.EvaluateGrounding)
            return;
        var isSnapping = Properties.SnapToGround && Body.WasGroundedBeforeCharacterUpdate;
        var down = -Body.GroundingUp * (isSnapping ? Properties.GroundSnappingDistance : CollisionOffset * 3);
        if (!SweepHits(context, ref callbacks, down, default, out var nearest))
            return;

        var hit = HitOf(nearest);
        var grounded =
            callbacks.IsGroundedOnHit(context, this, hit, GroundingEvaluation.GroundProbing)
            || FindOtherGround(context, ref callbacks, down, nearest.Fraction + 0.02f / down.Length(), ref hit);
        if (grounded && Properties.SnapToGround)
            Transform.Position += down * nearest.Fraction;
        else if (!grounded && nearest.Fraction * down.Length() > CollisionOffset * 3)
            return;

        Body.IsGrounded = grounded;
        Body.GroundHit = hit;
        Hits.Add(NewHit(hit, grounded));
        if (grounded)
            VelocityProjectionHits.Add(NewProjectionHit(hit, true));
    }

    /// <summary>Looks for other ground when the nearest surface is too steep. There may be flat ground beside it, or
    /// steep surfaces on both sides that hold the character between them.</summary>
    bool FindOtherGround<T>(
        CharacterUpdateContext context,
        ref T callbacks,
        Vector3 down,
        float reach,
        ref SurfaceHit hit
    )
        where T : ICharacterCallbacks, allows ref struct
    {
        context.Physics.Run(Cast(context, down, SearchMode.All).EachTriangle());
        foreach (var other in context.Search.Hits)
        {
            if (other.Fraction > reach)
                break;
            var candidate = HitOf(other);
            if (
                !callbacks.CanCollideWithHit(context, this, candidate)
                || !callbacks.IsGroundedOnHit(context, this, candidate, GroundingEvaluation.GroundProbing)
            )
                continue;
            hit = candidate;
            return true;
        }

        var up = Body.GroundingUp;
        if (Vector3.Dot(Body.RelativeVelocity, up) > 0.01f)
            return false;
        context.Physics.Run(SearchNear(context, CollisionOffset * 0.5f));
        foreach (var other in context.Search.Hits)
        {
            // For two surfaces that lean towards each other, the ground is the line where they meet.
            if (
                Vector3.Dot(Flat(hit.Normal, up), Flat(other.Normal, up)) >= 0
                || !callbacks.CanCollideWithHit(context, this, HitOf(other))
            )
                continue;
            var normal = Direction(Flat(up, Direction(Vector3.Cross(hit.Normal, other.Normal))));
            if (
                Vector3.Dot(normal, up) <= Properties.MaxGroundedSlopeDotProduct
                || Vector3.Dot(other.Normal, up) < -0.1f
            )
                continue;
            hit.Normal = normal;
            return true;
        }
        return false;
    }

    /// <summary>Tells whether a surface is ground. It must be flat enough, and the character must not be moving away
    /// from it, or over its edge.</summary>
    public bool DefaultIsGroundedOnHit<T>(
        CharacterUpdateContext context,
        T callbacks,
        in SurfaceHit hit,
        GroundingEvaluation evaluation,
        in StepAndSlopeSettings settings
    )
        where T : ICharacterCallbacks, allows ref struct
    {
        if (
            !Body.WasGroundedBeforeCharacterUpdate
            && !Body.IsGrounded
            && Vector3.Dot(Body.RelativeVelocity, hit.Normal) > 0.01f
        )
            return false;
        var isFlat = Vector3.Dot(hit.Normal, Body.GroundingUp) > Properties.MaxGroundedSlopeDotProduct;
        if (!isFlat)
            return settings.StepHandling
                && IsOnStep(context, hit, settings)
                && evaluation is GroundingEvaluation.GroundProbing or GroundingEvaluation.OverlapDecollision;
        return !(
            settings.PreventGroundingWhenMovingTowardsNoGrounding
            && evaluation == GroundingEvaluation.GroundProbing
            && IsLeavingEdge(context, hit)
        );
    }

    /// <summary>Tells whether the character has moved over an edge, with no ground ahead. It then falls at once,
    /// instead of sliding around the edge.</summary>
    bool IsLeavingEdge(CharacterUpdateContext context, in SurfaceHit hit)
    {
        var up = Body.GroundingUp;
        if (Vector3.Dot(hit.Normal, up) > 0.999f)
            return false;
        var ahead = Flat(Body.RelativeVelocity, up);
        var speed = ahead.Length();
        if (speed < 0.5f || Vector3.Dot(Flat(hit.Normal, up), ahead) <= 0)
            return false;
        ahead /= speed;
        var reach = Properties.SnapToGround ? Properties.GroundSnappingDistance : CollisionOffset * 3;
        var start = hit.Position + ahead * 0.05f + up * 0.05f;
        return !IsFlatBelow(context, start, reach + 0.05f);
    }

    /// <summary>Tells whether a steep contact is the edge of a low step, with flat ground above and in front of
    /// it.</summary>
    bool IsOnStep(CharacterUpdateContext context, in SurfaceHit hit, in StepAndSlopeSettings settings)
    {
        var up = Body.GroundingUp;
        var away = Flat(hit.Normal, up);
        if (away.LengthSquared() < 1e-8f || Vector3.Dot(hit.Normal, up) <= 0)
            return false;
        away = Vector3.Normalize(away);
        return IsFlatBelow(context, hit.Position - away * 0.02f + up * 0.05f, 0.1f)
            && IsFlatBelow(
                context,
                hit.Position + away * (settings.CharacterWidthForStepGroundingCheck * 0.5f),
                settings.MaxStepHeight
            );
    }

    bool IsFlatBelow(CharacterUpdateContext context, Vector3 point, float reach)
    {
        var up = Body.GroundingUp;
        return context.Physics.Run(
                context
                    .Probe.Cast(-up * reach, 0, Walker.Filter, QueryInteraction.IgnoreTriggers, SearchMode.Closest)
                    .Except(Entity)
                    .Point(point)
            )
            && Vector3.Dot(context.Probe.Best.Normal, up) > Properties.MaxGroundedSlopeDotProduct;
    }

    /// <summary>Pushes the loose body that the character stands on by the character's weight.</summary>
    public void PushGround(CharacterUpdateContext context, Vector3 gravity, float forceMultiplier = 1)
    {
        if (!Body.IsGrounded || !Properties.SimulateDynamicBody)
            return;
        if (!context.World.TryGet(Body.GroundHit.Entity, out PhysicsMass ground) || ground.Inverse == 0)
            return;
        DeferredImpulses.Add(
            new DeferredImpulse
            {
                OnEntity = Body.GroundHit.Entity,
                LinearVelocityChange =
                    gravity * (Properties.Mass * ground.Inverse * forceMultiplier * Body.LastPhysicsUpdateDeltaTime),
            }
        );
    }
}
