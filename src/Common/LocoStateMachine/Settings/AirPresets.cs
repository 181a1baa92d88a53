using Pexa.Utils.Animator;

namespace Pexa.Common.LocoStateMachine.Settings;

public struct AirControlPreset
{
    /// <summary>Maximum acceleration by the player's input.</summary>
    public float AirControlAcceleration;

    /// <summary>Speed in the direction of the input above which there is no further acceleration.</summary>
    public float AirControlSpeedLimit;

    /// <summary>Factor for the acceleration, by the ratio of the speed to its limit.</summary>
    public BlobAnimationCurve AirControlAccelerationCurve;

    /// <summary>Maximum horizontal speed.</summary>
    public float VelocityLimit;

    /// <summary>Turns the velocity towards the input without making it longer, at any speed.</summary>
    public float TurnAcceleration;
}

public struct SplineMovementPreset
{
    public float Speed;
    public Vector3 Offset;
    public Vector3 SaveSpeedScale;
}

public struct NoClipPreset
{
    public float Speed;
    public float Boost;
    public float MoveSharpness;
    public float RotationSharpness;
}

/// <summary>Settings for predicting the landing of a falling character.</summary>
public struct LandPredictPreset
{
    public float TimeStep;
    public float MaxPredictTime;
}

public struct DistanceToGroundPreset
{
    public float CapsuleRadiusMlt;
    public float CapsuleCastDistanceMlt;
}
