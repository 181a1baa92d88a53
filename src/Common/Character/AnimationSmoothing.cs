namespace Pexa.Common.Character;

/// <summary>The direction of the stick that the animator gets in flight. It follows the real direction smoothly, at a
/// speed for each axis.</summary>
public struct FlightInputBlendParams : IComponent
{
    public Vector2 FlightSmoothedInputDir;
    public Vector2 AnimatorParameterSmoothingSpeedInput;
}

/// <summary>The smoothed slope of the ground that the animator gets.</summary>
public struct GroundSlopeSmooth : IComponent
{
    public float Value;
    public float SmoothSpeed;
}

/// <summary>How far the character's model is turned against the character's physical body.</summary>
public struct CharacterBodyRotationComponent() : IComponent
{
    public Quaternion Rotation = Quaternion.Identity;
    public float TurnAngle;
}
