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

    /// <summary>Out of the surface; zero while there is no hit.</summary>
    public Vector3 Normal;
    public PhysicsMaterial Material;
}

/// <summary>How a character stands towards the ground and towards the body that carries it.</summary>
[Sync, RollsBack]
public struct KinematicCharacterBody() : IComponent
{
    [Sync]
    public bool IsGrounded;

    /// <summary>Metres a second, on top of what the parent does.</summary>
    [Sync(Quantization = 1000)]
    public Vector3 RelativeVelocity;

    /// <summary>The body that carries the character, or null.</summary>
    [Sync]
    public Entity ParentEntity;

    /// <summary>The character's place in the parent's own frame.</summary>
    [Sync(Quantization = 1000)]
    public Vector3 ParentLocalAnchorPoint;
    public Vector3 GroundingUp = Vector3.UnitY;
    public SurfaceHit GroundHit;

    [Sync(Quantization = 1000)]
    public Vector3 ParentVelocity;
    public Entity PreviousParentEntity;

    /// <summary>How far the parent turned in this tick.</summary>
    public Quaternion RotationFromParent = Quaternion.Identity;
    public float LastPhysicsUpdateDeltaTime;
    public bool WasGroundedBeforeCharacterUpdate;

    public readonly bool HasBecomeGrounded => !WasGroundedBeforeCharacterUpdate && IsGrounded;
    public readonly bool HasBecomeUngrounded => WasGroundedBeforeCharacterUpdate && !IsGrounded;

    /// <summary>Takes the character off the ground, as a jump does.</summary>
    public void Unground()
    {
        IsGrounded = false;
        GroundHit = default;
    }
}

/// <summary>How a character's body behaves, whatever it does.</summary>
[RollsBack]
public struct CharacterBodyProperties() : IComponent
{
    public bool EvaluateGrounding = true;

    /// <summary>Keep to the ground over small drops and down slopes.</summary>
    public bool SnapToGround = true;
    public float GroundSnappingDistance = 0.5f;

    /// <summary>Cosine of the slope that is just too steep to carry the character; 60 degrees by default.</summary>
    public float MaxGroundedSlopeDotProduct = 0.501f;

    /// <summary>Stop at what is in the way; off, the character goes through everything.</summary>
    public bool DetectMovementCollisions = true;

    /// <summary>Be pushed out of what the character stands in.</summary>
    public bool DecollideFromOverlaps = true;
    public int MaxContinuousCollisionsIterations = 8;
    public int MaxOverlapDecollisionIterations = 4;

    /// <summary>Below 1 the character ducks: so much is left between the two ends of its capsule.</summary>
    public float HeightShare = 1;

    /// <summary>Push loose bodies and feel their weight.</summary>
    public bool SimulateDynamicBody = true;
    public float Mass = 1;
}

/// <summary>What the player asks of the character in this tick.</summary>
[RollsBack]
public struct CharacterControl : IComponent
{
    public Vector3 MoveVector;
    public bool Jump;
    public Vector3 CameraPosition;

    /// <summary>Degrees.</summary>
    public float LookYaw,
        LookPitch;
    public float NoClipUp,
        NoClipDown;
}

/// <summary>How a character counts steps and slopes.</summary>
public struct StepAndSlopeSettings() : IComponent
{
    public bool StepHandling;
    public float MaxStepHeight = 0.5f;
    public float ExtraStepChecksDistance = 0.1f;
    public float CharacterWidthForStepGroundingCheck = 1;

    /// <summary>A character that moves over an edge leaves the ground at the edge.</summary>
    public bool PreventGroundingWhenMovingTowardsNoGrounding = true;
    public bool HasMaxDownwardSlopeChangeAngle;

    /// <summary>Degrees.</summary>
    public float MaxDownwardSlopeChangeAngle = 90;
    public bool ConstrainVelocityToGroundPlane = true;
}

/// <summary>Authored settings of one character.</summary>
public struct CharacterControlSettings() : IComponent
{
    public float GroundMaxSpeed = 10,
        GroundedMovementSharpness = 15;
    public float AirAcceleration = 50,
        AirMaxSpeed = 10,
        AirDrag;
    public float JumpSpeed = 10;
    public float RotationSharpness = 25;
    public Vector3 Gravity = new(0, -30, 0);
    public StepAndSlopeSettings StepAndSlope = new();
}

/// <summary>Every surface that the character touched in its last update, in the order of the touches.</summary>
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

/// <summary>A surface that takes a part of the velocity in this update.</summary>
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

/// <summary>A push that the character gives another body; the next physics step applies it.</summary>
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

/// <summary>A touch that lasts over several updates. Filled only by who asks for it.</summary>
public struct StatefulCharacterHit : IBufferElement
{
    public CharacterHitState State;
    public CharacterHit Hit;
}

/// <summary>Where a body that characters can ride was in the last tick and is in this one. While it stands, both are
/// alike; else it would push what is near it.</summary>
[Sync]
public struct TrackedTransform(in RigidTransform at) : IComponent
{
    [Sync(Quantization = 1000)]
    public RigidTransform CurrentFixedRateTransform = at;

    [Sync(Quantization = 1000)]
    public RigidTransform PreviousFixedRateTransform = at;
}
