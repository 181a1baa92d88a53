using Pexa.Utils.Animator;

namespace Pexa.Common.LocoStateMachine.Settings;

public enum SlidingDirectingType
{
    RelativeToCamera,
    RelativeToCharacter,
}

/// <summary>How a hero slides and steers while sliding.</summary>
public struct SlidingPreset
{
    public SlidingDirectingType SlidingDirectingType;
    public float MinInitialSpeed;
    public float CapsuleHeightMultiplier;
    public FixedString32 AnimatorParam;

    // Turning: degrees a second for each m/s, by the angle between heading and velocity, kept between the two limits.
    public float TurnRatePerMS;
    public BlobAnimationCurve TurnRateMultiplier;
    public float MinTurnRate;
    public float MaxTurnRate;

    // Percent a second at which the steering follows the stick, and returns.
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

    /// <summary>Below this speed the slide may come to rest: it does once speed and
    /// acceleration are within the epsilon.</summary>
    public float StopHorizontalSpeed;
    public float AccelerationEpsilon;

    /// <summary>What the steering makes of the stick.</summary>
    public readonly AnimationCurvePair InputStrategies => new(InputStrategyOx, InputStrategyOy);
}
