namespace Pexa.Common.Character.Checkers.Components;

/// <summary>The wall that the character touches, and its angles to the character's facing and to the stick. Angles are
/// in degrees.</summary>
[RollsBack]
public struct WallCheckerComponent : IComponent
{
    public bool WallExist;

    /// <summary>Points out of the wall.</summary>
    public Vector3 WallNormal;
    public Vector3 WallPoint;
    public float DistanceToWall;

    /// <summary>0 when the character faces straight into the wall.</summary>
    public float AngleBetweenForwardAndNormal;

    /// <summary>Above 0 with the wall on the left.</summary>
    public float SignedAngleBetweenForwardAndNormal;

    /// <summary>0 when the stick pushes straight into the wall.</summary>
    public float AngleBetweenInputAndNormal;
    public float SignedAngleBetweenInputAndNormal;

    /// <summary>Angle from the wall's normal to the input, from 0 to below 360.</summary>
    public float InversedWallAndInputAngle;
    public bool HasPlaceForFeet;

    /// <summary>Angle between the wall's normal and the vertical: 90 for an upright wall.</summary>
    public float VerticalWallAngle;
    public int WallHitRigidBodyIndex;
    public Entity WallHitEntity;
}
