using System.Numerics;
using Engine.Physics;

namespace Engine.Character;

/// <summary>Why the character wants to know whether it stands on something.</summary>
public enum GroundingEvaluation : byte
{
    GroundProbing,
    OverlapDecollision,
    MovementHit,
    StepUpHit,
}

/// <summary>What a game decides while a character moves. Implement it as a struct; <see
/// cref="DefaultCharacterCallbacks"/> shows the usual answers, all of which are methods of <see
/// cref="KinematicCharacter"/>.</summary>
public interface ICharacterCallbacks
{
    void UpdateGroundingUp(CharacterUpdateContext context, in KinematicCharacter character);

    bool CanCollideWithHit(CharacterUpdateContext context, in KinematicCharacter character, in SurfaceHit hit);

    bool IsGroundedOnHit(
        CharacterUpdateContext context,
        in KinematicCharacter character,
        in SurfaceHit hit,
        GroundingEvaluation evaluation
    );

    /// <summary>The character ran into something. What is left of its way may be changed, as climbing a step
    /// does.</summary>
    void OnMovementHit(
        CharacterUpdateContext context,
        in KinematicCharacter character,
        ref CharacterHit hit,
        ref Vector3 remainingDirection,
        ref float remainingLength,
        Vector3 originalVelocityDirection,
        float hitDistance
    );

    void OverrideDynamicHitMasses(
        CharacterUpdateContext context,
        in KinematicCharacter character,
        ref float characterMass,
        ref float otherMass,
        in SurfaceHit hit
    );

    void ProjectVelocityOnHits(
        CharacterUpdateContext context,
        in KinematicCharacter character,
        ref Vector3 velocity,
        ref bool isGrounded,
        ref SurfaceHit groundHit,
        ReadOnlySpan<VelocityProjectionHit> hits,
        Vector3 originalVelocityDirection
    );
}

/// <summary>The usual answers with the usual settings.</summary>
public readonly struct DefaultCharacterCallbacks(StepAndSlopeSettings settings) : ICharacterCallbacks
{
    readonly StepAndSlopeSettings settings = settings;

    public DefaultCharacterCallbacks()
        : this(new StepAndSlopeSettings()) { }

    public void UpdateGroundingUp(CharacterUpdateContext context, in KinematicCharacter character) =>
        character.DefaultGroundingUp();

    public bool CanCollideWithHit(CharacterUpdateContext context, in KinematicCharacter character, in SurfaceHit hit) =>
        hit.Material.IsSolid;

    public bool IsGroundedOnHit(
        CharacterUpdateContext context,
        in KinematicCharacter character,
        in SurfaceHit hit,
        GroundingEvaluation evaluation
    ) => character.DefaultIsGroundedOnHit(context, this, hit, evaluation, settings);

    public void OnMovementHit(
        CharacterUpdateContext context,
        in KinematicCharacter character,
        ref CharacterHit hit,
        ref Vector3 remainingDirection,
        ref float remainingLength,
        Vector3 originalVelocityDirection,
        float hitDistance
    ) =>
        character.DefaultMovementHit(
            context,
            this,
            ref hit,
            ref remainingDirection,
            ref remainingLength,
            originalVelocityDirection,
            hitDistance,
            settings
        );

    public void OverrideDynamicHitMasses(
        CharacterUpdateContext context,
        in KinematicCharacter character,
        ref float characterMass,
        ref float otherMass,
        in SurfaceHit hit
    ) { }

    public void ProjectVelocityOnHits(
        CharacterUpdateContext context,
        in KinematicCharacter character,
        ref Vector3 velocity,
        ref bool isGrounded,
        ref SurfaceHit groundHit,
        ReadOnlySpan<VelocityProjectionHit> hits,
        Vector3 originalVelocityDirection
    ) =>
        character.DefaultProjectVelocity(
            ref velocity,
            ref isGrounded,
            ref groundHit,
            hits,
            originalVelocityDirection,
            settings.ConstrainVelocityToGroundPlane
        );
}
