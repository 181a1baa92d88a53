namespace Pexa.Common.Character.Processors.LocoProcessors;

[Sync, RollsBack]
public struct WallRunComponent() : IComponent
{
    [Sync]
    public NetworkTick WallRunStartTime;

    /// <summary>Whether the speed of the impact has already been turned into upward speed.</summary>
    [Sync]
    public bool IsConverted;
    public int SignBetweenInputAndWall;
    public Quaternion WallHorizontalMoveDirection = Quaternion.Identity;
    public float WallRunHorSpeed;

    /// <summary>Speed into the wall at the moment of the impact.</summary>
    public float HorizontalNormalCollisionSpd;

    /// <summary>Vertical speed at the moment of the impact.</summary>
    public float VerticalCollisionSpd;
}
