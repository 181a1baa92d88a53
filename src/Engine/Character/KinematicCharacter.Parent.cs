using System.Numerics;
using Engine.Entities;
using Engine.Maths;
using Engine.Physics;
using Engine.Transforms;

namespace Engine.Character;

public readonly ref partial struct KinematicCharacter
{
    /// <summary>Moves the character with its parent, and out of the way of other moving bodies. With a constrained
    /// rotation, the parent only turns the character around its up axis.</summary>
    public void MoveWithParent<T>(CharacterUpdateContext context, T callbacks, bool constrainRotationToGroundingUp)
        where T : ICharacterCallbacks, allows ref struct
    {
        if (!Body.ParentEntity.IsNull)
        {
            if (context.World.TryGet(Body.ParentEntity, out TrackedTransform tracked))
                Ride(context, ref callbacks, tracked, constrainRotationToGroundingUp);
            else
                LeaveParent();
        }
        if (Properties.DetectMovementCollisions)
            AvoidMovingBodies(context, ref callbacks);
    }

    void Ride<T>(CharacterUpdateContext context, ref T callbacks, in TrackedTransform tracked, bool constrain)
        where T : ICharacterCallbacks, allows ref struct
    {
        var step = tracked.CurrentFixedRateTransform.Apply(tracked.PreviousFixedRateTransform.Inverse());
        var movement = step.Apply(Transform.Position) - Transform.Position;
        var turned = step.rot * Transform.Rotation;
        if (constrain)
        {
            var up = Body.GroundingUp;
            var from = Flat(Transform.Forward, up);
            var to = Flat(Vector3.Transform(Transform.Forward, step.rot), up);
            var angle = (float)Math.Atan2(Vector3.Dot(Vector3.Cross(from, to), up), Vector3.Dot(from, to));
            turned = Rotations.About(up, angle) * Transform.Rotation;
        }
        Body.RotationFromParent = Quaternion.Normalize(Quaternion.Inverse(Transform.Rotation) * turned);
        if (Body.LastPhysicsUpdateDeltaTime > 0)
            Body.ParentVelocity = movement / Body.LastPhysicsUpdateDeltaTime;
        Carry(context, ref callbacks, movement, Body.ParentEntity);
    }

    static Vector3 Flat(Vector3 direction, Vector3 up) => direction - up * Vector3.Dot(direction, up);

    /// <summary>Moves the character with a body, until something else stops it.</summary>
    void Carry<T>(CharacterUpdateContext context, ref T callbacks, Vector3 movement, Entity carrier)
        where T : ICharacterCallbacks, allows ref struct
    {
        if (movement == Vector3.Zero)
            return;
        var share =
            Properties.DetectMovementCollisions && SweepHits(context, ref callbacks, movement, carrier, out var hit)
                ? hit.Fraction
                : 1;
        Transform.Position += movement * share;
    }

    /// <summary>Lets bodies that ran into the character in this tick carry it along. The search is made in the space of
    /// the body, where it is the character that moved. So it finds fast bodies too.</summary>
    void AvoidMovingBodies<T>(CharacterUpdateContext context, ref T callbacks)
        where T : ICharacterCallbacks, allows ref struct
    {
        if (context.Moved.IsEmpty)
            return;
        var walker = Walker;
        var here = walker.BoundsAt(Transform.Rigid, Transform.Scale).Expanded(CollisionOffset);
        foreach (ref readonly var other in context.Moved)
        {
            ref readonly var body = ref context.Physics.Body(other.Index);
            if (!other.Swept.Overlaps(here) || body.Entity == Body.ParentEntity || body.Entity == Entity)
                continue;
            var start = other.Current.Apply(other.Previous.ApplyInverse(Transform.Position));
            var movement = Transform.Position - start;
            if (movement.LengthSquared() < 1e-10f)
                continue;
            var end = Transform.Position;
            Transform.Position = start;
            var search = Cast(context, movement, SearchMode.Closest);
            search.Visit(other.Index, body);
            Transform.Position = end;
            if (!search.Finish() || !callbacks.CanCollideWithHit(context, this, HitOf(search.Best)))
                continue;
            Carry(context, ref callbacks, movement * (search.Best.Fraction - 1), body.Entity);
        }
    }

    /// <summary>Makes the body that the character stands on its parent, if that is tracked. Otherwise the character has
    /// no parent.</summary>
    public void DetectMovingPlatform(CharacterUpdateContext context)
    {
        if (Body.IsGrounded && context.World.TryGet(Body.GroundHit.Entity, out TrackedTransform ground))
            SetOrUpdateParent(
                context,
                Body.GroundHit.Entity,
                ground.CurrentFixedRateTransform.ApplyInverse(Transform.Position)
            );
        else
            LeaveParent();
    }

    /// <summary>Lets a body carry the character from now on. The anchor is relative to that body.</summary>
    public void SetOrUpdateParent(CharacterUpdateContext context, Entity parent, Vector3 localAnchor)
    {
        Body.ParentEntity = parent;
        Body.ParentLocalAnchorPoint = localAnchor;
    }

    void LeaveParent()
    {
        Body.ParentEntity = Entity.Null;
        Body.ParentLocalAnchorPoint = Vector3.Zero;
    }

    /// <summary>Keeps the character's velocity relative to the world when its parent changed in this update.</summary>
    public void UpdateParentMomentum(CharacterUpdateContext context)
    {
        if (Body.ParentEntity == Body.PreviousParentEntity)
            return;
        Body.RelativeVelocity += Body.ParentVelocity;
        Body.ParentVelocity = Vector3.Zero;
        if (
            !context.World.TryGet(Body.ParentEntity, out TrackedTransform tracked)
            || !(Body.LastPhysicsUpdateDeltaTime > 0)
        )
            return;
        var before = tracked.PreviousFixedRateTransform.Apply(
            tracked.CurrentFixedRateTransform.ApplyInverse(Transform.Position)
        );
        Body.ParentVelocity = (Transform.Position - before) / Body.LastPhysicsUpdateDeltaTime;
        Body.RelativeVelocity -= Body.ParentVelocity;
        if (Body.IsGrounded)
            Body.RelativeVelocity = Flat(Body.RelativeVelocity, Body.GroundHit.Normal);
    }
}
