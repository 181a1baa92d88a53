using System.Numerics;
using Engine.Entities;
using Engine.Netcode;
using Engine.Physics;
using Engine.Transforms;

namespace Engine.Character;

/// <summary>A surface that a character touched.</summary>
public struct SurfaceHit
{
    public Entity Entity;
    public int RigidBodyIndex;
    public ColliderKey ColliderKey;
    public Vector3 Position;

    /// <summary>Points away from the surface. It is zero when nothing was touched.</summary>
    public Vector3 Normal;
    public PhysicsMaterial Material;
}

/// <summary>State of a character's body: whether it is on the ground, its velocity, and the body that carries
/// it.</summary>
[Sync, RollsBack]
public struct KinematicCharacterBody() : IComponent
{
    [Sync]
    public bool IsGrounded;

    /// <summary>Velocity in metres per second, relative to the parent.</summary>
    [Sync(Quantization = 1000)]
    public Vector3 RelativeVelocity;

    /// <summary>The body that carries the character, or null.</summary>
    [Sync]
    public Entity ParentEntity;

    /// <summary>Position of the character relative to the parent.</summary>
    [Sync(Quantization = 1000)]
    public Vector3 ParentLocalAnchorPoint;
    public Vector3 GroundingUp = Vector3.UnitY;
    public SurfaceHit GroundHit;

    [Sync(Quantization = 1000)]
    public Vector3 ParentVelocity;
    public Entity PreviousParentEntity;

    /// <summary>The rotation of the parent in this tick.</summary>
    public Quaternion RotationFromParent = Quaternion.Identity;
    public float LastPhysicsUpdateDeltaTime;
    public bool WasGroundedBeforeCharacterUpdate;

    public readonly bool HasBecomeGrounded => !WasGroundedBeforeCharacterUpdate && IsGrounded;

    /// <summary>Takes the character off the ground, for a jump.</summary>
    public void Unground()
    {
        IsGrounded = false;
        GroundHit = default;
    }
}

/// <summary>Settings that decide how a character's body moves and collides.</summary>
[RollsBack]
public struct CharacterBodyProperties() : IComponent
{
    public bool EvaluateGrounding = true;

    /// <summary>When true, the character stays on the ground when it goes over small drops and down slopes.</summary>
    public bool SnapToGround = true;
    public float GroundSnappingDistance = 0.5f;

    /// <summary>Cosine of the steepest slope that the character can stand on. The default is 60 degrees.</summary>
    public float MaxGroundedSlopeDotProduct = 0.501f;

    /// <summary>When true, obstacles stop the character. Otherwise it moves through everything.</summary>
    public bool DetectMovementCollisions = true;

    /// <summary>When true, the character is pushed out of colliders that it overlaps.</summary>
    public bool DecollideFromOverlaps = true;
    public int MaxContinuousCollisionsIterations = 8;
    public int MaxOverlapDecollisionIterations = 4;

    /// <summary>Below 1 the character ducks: the distance between the two ends of its capsule is multiplied by
    /// this.</summary>
    public float HeightShare = 1;

    /// <summary>When true, the character pushes loose bodies, and their mass slows it.</summary>
    public bool SimulateDynamicBody = true;
    public float Mass = 1;
}

/// <summary>The player's input for a character in this tick.</summary>
[RollsBack]
public struct CharacterControl : IComponent
{
    public Vector3 MoveVector;
    public bool Jump;
    public Vector3 CameraPosition;

    /// <summary>Direction in which the player looks, in degrees.</summary>
    public float LookYaw,
        LookPitch;
    public float NoClipUp,
        NoClipDown;
}

/// <summary>How a character deals with steps and slopes.</summary>
public struct StepAndSlopeSettings() : IComponent
{
    public bool StepHandling;
    public float MaxStepHeight = 0.5f;
    public float ExtraStepChecksDistance = 0.1f;
    public float CharacterWidthForStepGroundingCheck = 1;

    /// <summary>When true, a character that moves over an edge leaves the ground there at once.</summary>
    public bool PreventGroundingWhenMovingTowardsNoGrounding = true;

    /// <summary>Degrees.</summary>
    public float MaxDownwardSlopeChangeAngle = 90;
    public bool ConstrainVelocityToGroundPlane = true;
}

/// <summary>Authored settings of a character that hold in all of its states. Speeds belong to the states.</summary>
public struct CharacterControlSettings() : IComponent
{
    public StepAndSlopeSettings StepAndSlope = new();
}

/// <summary>Lists every surface that the character touched in its last update, in the order of contact.</summary>
[RollsBack]
public struct CharacterHit : IBufferElement
{
    public Entity Entity;
    public int RigidBodyIndex;
    public ColliderKey ColliderKey;
    public Vector3 Position;
    public Vector3 Normal;
    public PhysicsMaterial Material;
    public bool WasCharacterGroundedOnHitEnter;
    public bool IsGroundedOnHit;
    public Vector3 CharacterVelocityBeforeHit;
    public Vector3 CharacterVelocityAfterHit;
}

/// <summary>A surface that limits the character's velocity in this update.</summary>
public struct VelocityProjectionHit : IBufferElement
{
    public Entity Entity;
    public int RigidBodyIndex;
    public ColliderKey ColliderKey;
    public Vector3 Position;
    public Vector3 Normal;
    public PhysicsMaterial Material;
    public bool IsGroundedOnHit;
}

/// <summary>A push that the character gives to another body. <see cref="DeferredImpulseSystem"/> applies it later in
/// the tick.</summary>
public struct DeferredImpulse : IBufferElement
{
    public Entity OnEntity;
    public Vector3 LinearVelocityChange;
    public Vector3 AngularVelocityChange;
    public Vector3 Displacement;
}

public enum CharacterHitState : byte
{
    Enter,
    Stay,
    Exit,
}

/// <summary>A contact that lasts over several updates. It is only filled by systems that need it.</summary>
public struct StatefulCharacterHit : IBufferElement
{
    public CharacterHitState State;
    public CharacterHit Hit;
}

/// <summary>The transform of a body that characters can ride, in the last tick and in this one. While the body stands
/// still, both must be equal. Otherwise it would push whatever is near.</summary>
[Sync]
public struct TrackedTransform(in RigidTransform transform) : IComponent
{
    [Sync(Quantization = 1000)]
    public RigidTransform CurrentFixedRateTransform = transform;

    [Sync(Quantization = 1000)]
    public RigidTransform PreviousFixedRateTransform = transform;
}
