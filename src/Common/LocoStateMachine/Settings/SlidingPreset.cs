using Pexa.Utils.Animator;

namespace Pexa.Common.LocoStateMachine.Settings;

public enum SlidingDirectingType
{
    RelativeToCamera,
    RelativeToCharacter,
}

/// <summary>Settings for how a hero slides and steers while sliding.</summary>
public struct SlidingPreset
{
    public SlidingDirectingType SlidingDirectingType;
    public float MinInitialSpeed;
    public float CapsuleHeightMultiplier;
    public FixedString32 AnimatorParam;

    // Turning speed: degrees a second for each m/s, multiplied by a factor for the angle between facing and velocity,
    // and limited to the range.
    public float TurnRatePerMS;
    public BlobAnimationCurve TurnRateMultiplier;
    public float MinTurnRate;
    public float MaxTurnRate;

    // Speed at which the rudder follows the stick, and at which it returns; in percent a second.
    public float RudderDeflectionRate;
    public float RudderRecenteringRate;

    public bool EnableAutoTurn;
    public BlobAnimationCurve AutoTurnAngularSpeed;
    public BlobAnimationCurve AutoTurnDirDifferenceMultiplier;

    public float Gravity;
    public BlobAnimationCurve NormalAccelerationModifierOx;
    public BlobAnimationCurve NormalAccelerationModifierOy;
    public BlobAnimationCurve ForwardInputAccelerationModifier;
    public BlobAnimationCurve BackInputAccelerationModifier;
    public bool EnableSideInputAccelerationModifier;
    public BlobAnimationCurve SideInputAccelerationModifier;
    public BlobAnimationCurve InputStrategyOx;
    public BlobAnimationCurve InputStrategyOy;
    public float AnimatorParameterSmoothingSpeedInputX;
    public float AnimatorParameterSmoothingSpeedInputY;

    /// <summary>Speed below which the slide may stop. It stops when speed and acceleration are within the
    /// epsilon.</summary>
    public float StopHorizontalSpeed;
    public float AccelerationEpsilon;

    /// <summary>Curves that turn the stick's position into steering.</summary>
    public readonly AnimationCurvePair InputStrategies => new(InputStrategyOx, InputStrategyOy);
}
