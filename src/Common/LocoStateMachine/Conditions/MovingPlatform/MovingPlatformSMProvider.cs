namespace Pexa.Common.LocoStateMachine.Conditions.MovingPlatform;

/// <summary>On an entity whose machine controls platforms: the progress of one of them, which is updated in each
/// tick.</summary>
public struct MovingPlatformSMProvider() : IBufferElement
{
    /// <summary>Whether the platform has no waypoints.</summary>
    public bool IsEmpty;
    public bool ReachInThisFrame;
    public bool IsWaiting;

    /// <summary>Whether the platform was stopped by a machine. It doesn't count when the platform waits at a
    /// waypoint.</summary>
    public bool IsStoped;

    /// <summary>Index in the list of view slots; -1 until the slot has been found.</summary>
    public int IndexInSlotBuffer = -1;
    public FixedString32 Name;

    /// <summary>Hash of the slot's name; 0 if there is no platform.</summary>
    public uint SlotHash;
    public int WaypointIndex;
}
