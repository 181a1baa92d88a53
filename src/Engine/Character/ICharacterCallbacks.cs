/*
 * Lets a game steer the character's movement code at fixed decision points, without changing that
 * code. `KinematicCharacter` takes the callbacks as a generic argument and calls them while it
 * probes for ground, sweeps, and resolves overlaps. The default struct sends most decisions back
 * to methods of the character, and hands itself along so that nested decisions reach the same
 * callbacks. Results flow back through `ref` parameters, which may point straight at the
 * character's body.
 */
using System.Numerics;
using Engine.Physics;

namespace Engine.Character;

/// <summary>The reason why the character checks whether a surface is ground.</summary>
public enum GroundingEvaluation : byte
{
    /// <summary>
    /// By default, only this reason also tests whether the character is leaving an edge.
    /// </summary>
    GroundProbing,
    OverlapDecollision,
    /// <summary>
    /// By default a steep surface is never ground for this reason, even at a step, because
    /// `DefaultMovementHit` tries to climb only what isn't ground.
    /// </summary>
    MovementHit,
    StepUpHit,
}

/// <summary>Decisions that a game makes while a character moves. Implement it as a struct.
/// <see cref="DefaultCharacterCallbacks"/> shows the usual decisions, all of which are methods of
/// <see cref="KinematicCharacter"/>.</summary>
public interface ICharacterCallbacks
{
    void UpdateGroundingUp(CharacterUpdateContext context, in KinematicCharacter character);

    /// <summary>
    /// On false, the search for other ground and the overlap pass skip the surface and try the next
    /// one.
    /// </summary>
    bool CanCollideWithHit(CharacterUpdateContext context, in KinematicCharacter character, in SurfaceHit hit);

    bool IsGroundedOnHit(
        CharacterUpdateContext context,
        in KinematicCharacter character,
        in SurfaceHit hit,
        GroundingEvaluation evaluation
    );

    /// <summary>Called when the character runs into something. It may change the rest of the movement, for example to
    /// climb a step.</summary>
    void OnMovementHit(
        CharacterUpdateContext context,
        in KinematicCharacter character,
        ref CharacterHit hit,
        ref Vector3 remainingDirection,
        ref float remainingLength,
        Vector3 originalVelocityDirection,
        float hitDistance
    );

    /// <summary>
    /// Changes only the masses for this one push, not the stored ones. The body gains the closing
    /// speed times own / (own + other): at 4 m/s with masses 1 and 3, that is 1 m/s. Bodies with an
    /// inverse mass of zero never get here.
    /// </summary>
    void OverrideDynamicHitMasses(
        CharacterUpdateContext context,
        in KinematicCharacter character,
        ref float characterMass,
        ref float otherMass,
        in SurfaceHit hit
    );

    /// <summary>
    /// The newest hit is last in `hits`. After a hit, `DefaultMovementHit` scales the remaining
    /// distance by the change in speed, so a velocity of zero ends the move.
    /// </summary>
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

/// <summary>The usual decisions, which depend on settings for steps and slopes.</summary>
public readonly struct DefaultCharacterCallbacks(StepAndSlopeSettings settings) : ICharacterCallbacks
{
    readonly StepAndSlopeSettings settings = settings;

    /// <summary>
    /// Needed for the field defaults of the settings: `default` would skip them and leave, for
    /// example, a step height of 0.
    /// </summary>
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
