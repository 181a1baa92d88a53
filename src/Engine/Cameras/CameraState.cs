using System.Numerics;

namespace Engine.Cameras;

public struct CameraLens
{
    /// <summary>Vertical angle of the whole view, in degrees.</summary>
    public float FieldOfView;

    /// <summary>If above 0, the view has no perspective, and this is half of its height.</summary>
    public float OrthographicSize;

    /// <summary>Width divided by height.</summary>
    public float Aspect;
}

/// <summary>The result of a rig camera's step: the pose that it wants, and corrections to that.</summary>
public struct CameraState
{
    public CameraLens Lens;

    /// <summary>The point that the camera should see.</summary>
    public Vector3? LookAt;
    public Vector3 RawPosition;
    public Quaternion RawOrientation;
    public Vector3 PositionCorrection;
    public Quaternion OrientationCorrection;

    /// <summary>Euler angles in degrees by which the player turned the camera in this step. Smoothed values are turned
    /// by them at once.</summary>
    public Vector3 PositionDampingBypass;

    /// <summary>1 for a normal view, less if something hides what should be seen.</summary>
    public float ShotQuality;

    public readonly Vector3 CorrectedPosition => RawPosition + PositionCorrection;
    public readonly Quaternion CorrectedOrientation => RawOrientation * OrientationCorrection;
}

/// <summary>The stages of a step, in this order. After each stage the camera's extensions are called.</summary>
public enum CameraStage
{
    Body,
    Aim,
    Noise,
}
