namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>The player's input in the form that the simulation reads: directions in world space, and button presses
/// that are remembered for a moment.</summary>
[Sync, RollsBack]
public struct GeneralInputComponent() : IComponent
{
    public bool Run;

    /// <summary>How far the stick is pushed, from 0 to 1.</summary>
    public float MoveStickDeflection;

    [Sync]
    public NetworkTick BufferedJumpStartTick;

    [Sync]
    public NetworkTick BufferedAttackStartTick;

    [Sync]
    public NetworkTick BufferedCrouchStartTick;
    public Quaternion ProcessedRunDirection = Quaternion.Identity;
    public Quaternion ProcessedFaceDirection = Quaternion.Identity;
    public Vector3 ProcessedMoveDirection;
    public InputBufferDurationsBlob? InputBufferDurations;
}

/// <summary>How long a press is remembered, in seconds.</summary>
public sealed class InputBufferDurationsBlob
{
    public bool Logs;
    public float AttackInputBufferLifeTime;
    public float CrouchInputBufferLifeTime;
    public float JumpInputBufferLifeTime;
}
