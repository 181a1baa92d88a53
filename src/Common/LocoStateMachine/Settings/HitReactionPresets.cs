namespace Pexa.Common.LocoStateMachine.Settings;

/// <summary>Settings for how a hit character is thrown and turned.</summary>
public struct HitReactionPreset
{
    public float WeakThreshold;
    public float StrongThreshold;
    public float RagdollThreshold;
    public bool NullifyDynamicVelocityAtStart;
    public float KinematicHorizontalSpeed;
    public Vector3 DynamicHorizontalSpeed;
    public float DynamicVerticalSpeed;
    public int HitReactionWeight;

    // Keeps a hero on the platform if the hit alone would push them over the edge.
    public bool StopOnBorders;
    public float BordersScanDistance;
    public float BordersScanHeight;
    public float BordersScanRadiusMultiplier;
    public PhysicsCategoryTags BordersScanLayerMask;

    public float HitReactionDuration;
    public bool Logs;
    public HitReactionRotationData[] RotationData;
    public int ScoreGroup;
}

public struct HitReactionRotationData
{
    public float LerpTime;
    public float VectorOffset;
    public float RotationMinAngle;
    public float RotationMaxAngle;
    public bool UseShortestWay;
}

public struct WallHitPresetData
{
    public HitReactionRotationData[] RotationData;
}
