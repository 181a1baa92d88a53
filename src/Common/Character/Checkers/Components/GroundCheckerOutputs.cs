namespace Pexa.Common.Character.Checkers.Components;

/// <summary>Height of the character above the ground: 0 on the ground, infinite above nothing.</summary>
public struct DistanceToGroundComponent : IComponent
{
    public float DistanceToGround;
}

/// <summary>Predicts where, when and how hard an airborne character will land. On the ground it keeps the last
/// prediction.</summary>
[RollsBack]
public struct LandPredictionComponent : IComponent
{
    public bool IsInJump;
    public bool JumpIntoAbyss;
    public Vector3 LandPoint;
    public ColliderKey LandCollider;

    /// <summary>Time of the landing in seconds, on the simulation's clock.</summary>
    public float LandTime;
    public Vector3 LandVelocity;
    public float ExpectedVerticalLandingSpeed;
    public float ExpectedTimeToLand;

    /// <summary>Tilt of the landing surface in degrees, below 0 where the ground falls away ahead.</summary>
    public float SurfaceSlope;

    /// <summary>The last expected landing speed that was not 0; it is kept after the touchdown.</summary>
    public float LastVerticalLandingPredictedSpeed;
}
