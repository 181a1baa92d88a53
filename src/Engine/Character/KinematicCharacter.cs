using System.Numerics;
using Engine.Entities;
using Engine.Maths;
using Engine.Physics;
using Engine.Transforms;

namespace Engine.Character;

/// <summary>Direct access to the components of a character, and the steps that move it. In each tick a game calls
/// <see cref="Initialize"/>, <see cref="MoveWithParent"/> and <see cref="UpdateGrounding"/>, then sets
/// <see cref="KinematicCharacterBody.RelativeVelocity"/>, and then calls <see cref="PushGround"/>,
/// <see cref="MoveAndDecollide"/>, <see cref="DetectMovingPlatform"/> and <see cref="UpdateParentMomentum"/>.</summary>
public readonly ref partial struct KinematicCharacter
{
    /// <summary>Distance that the character keeps from every surface, so that its capsule never touches one while it
    /// stands.</summary>
    public const float CollisionOffset = 0.01f;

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

    /// <summary>Adds all components of a character's body to an entity. The collider is a capsule, or a compound. Of a
    /// compound, the first solid capsule is used for walking.</summary>
    public static void AddTo(World world, Entity entity, in LocalTransform transform, Collider collider)
    {
        world.Add(entity, transform);
        world.Add(entity, new PhysicsCollider(collider));
        world.Add(entity, new PhysicsVelocity());
        world.Add(entity, new KinematicCharacterBody());
        world.Add(entity, new CharacterBodyProperties());
        world.AddBuffer<CharacterHit>(entity);
        world.AddBuffer<VelocityProjectionHit>(entity);
        world.AddBuffer<DeferredImpulse>(entity);
        world.AddBuffer<StatefulCharacterHit>(entity);
    }

    /// <summary>Runs all steps, for a character whose relative velocity is already set.</summary>
    public void Update<T>(CharacterUpdateContext context, T callbacks, Vector3 gravity)
        where T : ICharacterCallbacks, allows ref struct
    {
        Initialize(context, callbacks, context.DeltaTime);
        MoveWithParent(context, callbacks, Body.WasGroundedBeforeCharacterUpdate);
        UpdateGrounding(context, callbacks);
        Transform.Rotation = Quaternion.Normalize(Transform.Rotation * Body.RotationFromParent);
        PushGround(context, gravity);
        MoveAndDecollide(context, callbacks);
        DetectMovingPlatform(context);
        UpdateParentMomentum(context);
    }

    /// <summary>Begins the update: clears the contacts of the last one, and takes the character off the
    /// ground.</summary>
    public void Initialize<T>(CharacterUpdateContext context, T callbacks, float deltaTime)
        where T : ICharacterCallbacks, allows ref struct
    {
        Hits.Clear();
        VelocityProjectionHits.Clear();
        DeferredImpulses.Clear();
        Body.WasGroundedBeforeCharacterUpdate = Body.IsGrounded;
        Body.PreviousParentEntity = Body.ParentEntity;
        Body.RotationFromParent = Quaternion.Identity;
        Body.LastPhysicsUpdateDeltaTime = deltaTime;
        Body.Unground();
        Transform.Rotation = Quaternion.Normalize(Transform.Rotation);
        callbacks.UpdateGroundingUp(context, this);
    }

    public void DefaultGroundingUp() => Body.GroundingUp = Transform.Up;

    /// <summary>Turns a rotation towards another one. The result after a given time is the same at any tick
    /// rate.</summary>
    public static Quaternion TurnTowards(Quaternion from, Quaternion to, float sharpness, float deltaTime) =>
        Rotations.Slerp(from, to, SharpnessShare(sharpness, deltaTime));

    /// <summary>The share of a distance that is covered in a step.</summary>
    public static float SharpnessShare(float sharpness, float deltaTime) =>
        Math.Clamp(1 - (float)Math.Exp(-sharpness * deltaTime), 0, 1);

    /// <summary>The capsule that is used for walking.</summary>
    Collider Walker
    {
        get
        {
            var whole = Collider.Value ?? throw new InvalidOperationException($"Character {Entity} has no collider.");
            foreach (ref readonly var part in whole.Children)
                if (part.Collider is { Type: ColliderType.Capsule, Material.IsSolid: true })
                    return part.Collider;
            return whole;
        }
    }

    /// <summary>Prepares a search for what the capsule hits when it moves. It includes
    /// <see cref="CollisionOffset"/>.</summary>
    Search Cast(CharacterUpdateContext context, Vector3 movement, SearchMode mode)
    {
        var walker = Walker;
        return AddCapsule(
            walker,
            context
                .Search.Cast(movement, Reach(walker), walker.Filter, QueryInteraction.IgnoreTriggers, mode)
                .Except(Entity)
                .OnlyAgainst()
        );
    }

    /// <summary>Prepares a search for what is closer to the capsule than a margin.</summary>
    Search SearchNear(CharacterUpdateContext context, float margin)
    {
        var walker = Walker;
        return AddCapsule(
            walker,
            context
                .Search.Near(Reach(walker), margin, walker.Filter, QueryInteraction.IgnoreTriggers, SearchMode.All)
                .Except(Entity)
                .EachTriangle()
        );
    }

    /// <summary>Radius of the capsule, including <see cref="CollisionOffset"/>.</summary>
    float Reach(Collider walker) => walker.radius * Transform.Scale + CollisionOffset;

    Search AddCapsule(Collider walker, Search search)
    {
        if (walker.Type != ColliderType.Capsule)
            throw new InvalidOperationException($"Character {Entity} has no solid capsule.");
        var foot = walker.points[0];
        var head = walker.points[1];
        if (head.Y < foot.Y)
            (foot, head) = (head, foot);
        return search
            .Point(Transform.TransformPoint(foot))
            .Point(Transform.TransformPoint(foot + (head - foot) * Properties.HeightShare));
    }

    /// <summary>Finds the nearest surface that a movement hits and that the game lets the character collide
    /// with.</summary>
    bool SweepHits<T>(CharacterUpdateContext context, ref T callbacks, Vector3 movement, Entity except, out Found hit)
        where T : ICharacterCallbacks, allows ref struct
    {
        hit = default;
        if (!context.Physics.Run(Cast(context, movement, SearchMode.Closest)))
            return false;
        hit = context.Search.Best;
        if (hit.Entity != except && callbacks.CanCollideWithHit(context, this, HitOf(hit)))
            return true;
        context.Physics.Run(Cast(context, movement, SearchMode.All));
        foreach (var other in context.Search.Hits)
        {
            if (other.Entity == except || !callbacks.CanCollideWithHit(context, this, HitOf(other)))
                continue;
            hit = other;
            return true;
        }
        return false;
    }

    static SurfaceHit HitOf(in Found found) =>
        new()
        {
            Entity = found.Entity,
            RigidBodyIndex = found.Body,
            ColliderKey = found.Key,
            Position = found.Position,
            Normal = found.Normal,
            Material = found.Material,
        };

    CharacterHit NewHit(in SurfaceHit hit, bool grounds) =>
        new()
        {
            Entity = hit.Entity,
            RigidBodyIndex = hit.RigidBodyIndex,
            ColliderKey = hit.ColliderKey,
            Position = hit.Position,
            Normal = hit.Normal,
            Material = hit.Material,
            IsGroundedOnHit = grounds,
            WasCharacterGroundedOnHitEnter = Body.IsGrounded,
            CharacterVelocityBeforeHit = Body.RelativeVelocity,
            CharacterVelocityAfterHit = Body.RelativeVelocity,
        };

    static VelocityProjectionHit NewProjectionHit(in SurfaceHit hit, bool grounds) =>
        new()
        {
            Entity = hit.Entity,
            RigidBodyIndex = hit.RigidBodyIndex,
            ColliderKey = hit.ColliderKey,
            Position = hit.Position,
            Normal = hit.Normal,
            Material = hit.Material,
            IsGroundedOnHit = grounds,
        };
}
