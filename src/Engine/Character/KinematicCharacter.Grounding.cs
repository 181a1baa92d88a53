using System.Numerics;
using Engine.Physics;

namespace Engine.Character;

public readonly ref partial struct KinematicCharacter
{
    /// <summary>Looks for ground under the capsule, and keeps a character that stood on the ground down on
    /// it.</summary>
    public void UpdateGrounding<T>(CharacterUpdateContext context, T callbacks)
        where T : ICharacterCallbacks, allows ref struct
    {
        if (!Properties.EvaluateGrounding)
            return;
        var snaps = Properties.SnapToGround && Body.WasGroundedBeforeCharacterUpdate;
        var down = -Body.GroundingUp * (snaps ? Properties.GroundSnappingDistance : CollisionOffset * 3);
        if (!Meets(context, ref callbacks, down, default, out var nearest))
            return;

        var hit = HitOf(nearest);
        var grounded =
            callbacks.IsGroundedOnHit(context, this, hit, GroundingEvaluation.GroundProbing)
            || FindsHold(context, ref callbacks, down, nearest.Fraction + 0.02f / down.Length(), ref hit);
        if (grounded && Properties.SnapToGround)
            Transform.Position += down * nearest.Fraction;
        else if (!grounded && nearest.Fraction * down.Length() > CollisionOffset * 3)
            return;

        Body.IsGrounded = grounded;
        Body.GroundHit = hit;
        Hits.Add(Touch(hit, grounded));
        if (grounded)
            VelocityProjectionHits.Add(Plane(hit, true));
    }

    /// <summary>Where something steep touches first, the capsule may still stand on good ground beside it, or hang
    /// between steep surfaces that leave it no way down.</summary>
    bool FindsHold<T>(CharacterUpdateContext context, ref T callbacks, Vector3 down, float reach, ref SurfaceHit hit)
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
        context.Physics.Run(Touching(context, CollisionOffset * 0.5f));
        foreach (var other in context.Search.Hits)
        {
            // Two that lean towards each other: between them the ground is the line in which they meet.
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

    /// <summary>Ground is what is flat enough, unless the character is on its way up from it or over its
    /// edge.</summary>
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

    /// <summary>Whether the character has come over an edge, with nothing to stand on ahead: then it falls at once and
    /// doesn't roll down around the edge.</summary>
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

    /// <summary>Whether a steep touch is the edge of a low step: flat ground lies on top of it, and flat ground before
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

    /// <summary>Lets the character's weight push the loose body that it stands on.</summary>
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
