namespace Pexa.Common.LocoStateMachine.Conditions.MovingPlatform;

/// <summary>On an entity whose machine drives platforms: how far one of them has come, brought up to date each
/// tick.</summary>
public struct MovingPlatformSMProvider() : IBufferElement
{
    /// <summary>The platform has nowhere to go.</summary>
    public bool IsEmpty;
    public bool ReachInThisFrame;
    public bool IsWaiting;

    /// <summary>Stopped by a machine, as opposed to waiting on its way.</summary>
    public bool IsStoped;

    /// <summary>-1 until the slot is found.</summary>
    public int IndexInSlotBuffer = -1;
    public FixedString32 Name;

    /// <summary>Of the slot's name; 0 is no platform.</summary>
    public uint SlotHash;
    public int WaypointIndex;
}
