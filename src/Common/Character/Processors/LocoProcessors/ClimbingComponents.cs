/*
 * Holds the synced progress of pulling up, getting up and warping to a point, because the
 * processors keep no state of their own.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

[Sync]
public struct PullUpComponent : IComponent
{
    [Sync]
    public NetworkTick PullUpStartTime;

    [Sync]
    public bool PullUpCompleted;
}

[Sync]
public struct GetUpComponent : IComponent
{
    [Sync]
    public NetworkTick GetUpStartTime;

    [Sync]
    public bool StartedGetUp;

    /// <summary>
    /// GetUpProcessor sets this once the preset's time has passed, and clears it again only at the
    /// next start.
    /// </summary>
    [Sync]
    public bool FinishedGettingUp;
}

/// <summary>A movement to a point. Positions are relative to where the movement began.</summary>
[Sync]
public struct WarpComponent : IComponent
{
    [Sync(Quantization = 1000)]
    public Vector3 WarpDestination;

    [Sync(Quantization = 1000)]
    public Vector3 WarpCurrentMovement;

    [Sync(Quantization = 1000)]
    public Vector3 WarpVelocity;

    [Sync]
    public bool WarpCompleted;
}
