using Pexa.Utils.Animator;

namespace Pexa.Common.LocoStateMachine.Settings;

public struct AirControlPreset
{
    /// <summary>Greatest acceleration from the player's input.</summary>
    public float AirControlAcceleration;

    /// <summary>Speed along the input above which it accelerates no further.</summary>
    public float AirControlSpeedLimit;

    /// <summary>Share of the acceleration that is left as the speed nears its limit.</summary>
    public BlobAnimationCurve AirControlAccelerationCurve;

    /// <summary>No horizontal speed is greater.</summary>
    public float VelocityLimit;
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

/// <summary>The looking ahead of a falling character.</summary>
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
