namespace Pexa.Common.Character.Checkers.Components;

/// <summary>How far the character can fall straight down: 0 on the ground, infinite above nothing.</summary>
public struct DistanceToGroundComponent : IComponent
{
    public float DistanceToGround;
}

/// <summary>Where, when and how hard the airborne character will land. On the ground it keeps what the last tick in the
/// air foresaw.</summary>
[RollsBack]
public struct LandPredictionComponent : IComponent
{
    public bool IsInJump;
    public bool JumpIntoAbyss;
    public Vector3 LandPoint;
    public ColliderKey LandCollider;

    /// <summary>On the clock of the simulation, in seconds.</summary>
    public float LandTime;
    public Vector3 LandVelocity;
    public float ExpectedVerticalLandingSpeed;
    public float ExpectedTimeToLand;

    /// <summary>Tilt of the landing surface in degrees, below 0 where the ground falls away ahead.</summary>
    public float SurfaceSlope;

    /// <summary>The last expected speed that was not 0; it outlives the touchdown.</summary>
    public float LastVerticalLandingPredictedSpeed;
}
