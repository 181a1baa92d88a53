namespace Pexa.Common.Character.Processors.LocoProcessors;

[Sync, RollsBack]
public struct WallRunComponent() : IComponent
{
    [Sync]
    public NetworkTick WallRunStartTime;

    /// <summary>The speed of the impact has been turned into speed along the wall.</summary>
    [Sync]
    public bool IsConverted;
    public int SignBetweenInputAndWall;
    public Quaternion WallHorizontalMoveDirection = Quaternion.Identity;
    public float WallRunHorSpeed;

    /// <summary>Speed into the wall and vertical speed at the moment of the impact.</summary>
    public float HorizontalNormalCollisionSpd;
    public float VerticalCollisionSpd;
}
