namespace Pexa.Common.Character;

/// <summary>The stick as the animator sees it in flight: it follows the real one at a speed for each axis.</summary>
public struct FlightInputBlendParams : IComponent
{
    public Vector2 FlightSmoothedInputDir;
    public Vector2 AnimatorParameterSmoothingSpeedInput;
}

/// <summary>The slope as the animator sees it.</summary>
public struct GroundSlopeSmooth : IComponent
{
    public float Value;
    public float SmoothSpeed;
}

/// <summary>Turn of the character's model against its body.</summary>
public struct CharacterBodyRotationComponent() : IComponent
{
    public Quaternion Rotation = Quaternion.Identity;
    public float TurnAngle;
}
