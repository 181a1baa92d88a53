using System.Numerics;

namespace Engine.Cameras;

public struct CameraLens
{
    /// <summary>Whole vertical angle in degrees.</summary>
    public float FieldOfView;

    /// <summary>When above 0: half the height of a view without perspective.</summary>
    public float OrthographicSize;

    /// <summary>Width by height.</summary>
    public float Aspect;
}

/// <summary>What a rig camera works out in a step: the pose that it wants, and what was added to that.</summary>
public struct CameraState
{
    public CameraLens Lens;

    /// <summary>The point that is to be seen.</summary>
    public Vector3? LookAt;
    public Vector3 RawPosition;
    public Quaternion RawOrientation;
    public Vector3 PositionCorrection;
    public Quaternion OrientationCorrection;

    /// <summary>Euler angles in degrees by which the camera was turned on purpose in this step. What is smoothed over
    /// time turns along at once.</summary>
    public Vector3 PositionDampingBypass;

    /// <summary>1 for an ordinary shot; the lower, the less can be seen.</summary>
    public float ShotQuality;

    public readonly Vector3 CorrectedPosition => RawPosition + PositionCorrection;
    public readonly Quaternion CorrectedOrientation => RawOrientation * OrientationCorrection;
}

/// <summary>The stages of a step, in this order. Each is followed by a call to the camera's extensions.</summary>
public enum CameraStage
{
    Body,
    Aim,
    Noise,
}
