/*
 * Supplies the names and parameter types of the characters' animator to AnimatorVocabulary, which
 * it inherits with itself as the source of names. The base class finds the string constants
 * through the identifiers of CharacterAnimatorValues. It then passes each name, except that of the
 * first value, to TypeOf and keeps the answers in its tables.
 */
using Engine.Animation;

namespace Pexa.Utils.Animator;

/// <summary>Names of the layers, parameters and states of the characters' animator.</summary>
public sealed partial class CharacterAnimatorConstants
    : AnimatorVocabulary<CharacterAnimatorConstants, CharacterAnimatorValues>,
        IAnimatorNames
{
    /// <summary>
    /// A layer's name and index are separate constants, so both must change together when layers
    /// are reordered.
    /// </summary>
    public const string GeneralLayerName = "General";
    public const int GeneralLayerInt = 0;
    public const string AdditiveVerticalAimingLayerName = "AdditiveVerticalAiming";
    public const int AdditiveVerticalAimingLayerInt = 1;
    public const string LowerBodyShootingTemporarilyLayerName = "LowerBodyShootingTemporarily";
    public const int LowerBodyShootingTemporarilyLayerInt = 2;

    /// <summary>
    /// Compares the text of the constants, not their identifiers. Names that aren't listed count as
    /// Bool without any error, so a new float, int or trigger parameter must also be added to its
    /// group here.
    /// </summary>
    static ParameterType IAnimatorNames.TypeOf(string name) =>
        name switch
        {
            TurnAngle
            or MoveSpdCurrent
            or MoveSpdInput
            or WallRunDir
            or KnockoutTiltAngle
            or ExpectedVerticalLandingSpeed
            or ExpectedTimeToLand
            or LandingSurfaceSlope
            or TrickSpeedMlt
            or VerSpeed
            or HorSpeed
            or HitReactionAngle
            or HitReactionHeight
            or WallTrickInputDirection
            or SlidingDirDifference
            or SlideInputOx
            or SlideInputOy
            or FlightInputOx
            or FlightInputOy
            or DirDifferenceRunInputToVelocity
            or RunDirectionSlopeAngle
            or RWVerticalTargetingAngle
            or HitReactionMultiplier
            or HitWallAngle
            or Phases
            or HorizontalYaw => ParameterType.Float,
            HitReactionWeight or FrameDataBlend or InGameMenuStanceId or ItemID or ItemSkinID => ParameterType.Int,
            JumpStateTrigger
            or TriggerSliding
            or SlidingStumble
            or TriggerKnockedSliding
            or ZiplineHorizontalEnterStateTrigger
            or ActivateTauntForMetaOnly
            or ZiplineVerticalEnterStateTrigger
            or DeactivateTauntForMetaOnly => ParameterType.Trigger,
            _ => ParameterType.Bool,
        };
}
