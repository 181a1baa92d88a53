namespace Pexa.Common.LocoStateMachine.Conditions.MovingPlatform;

/// <summary>A platform of the machine, by the name hash of its view slot, and one of its waypoints.</summary>
public struct MovingPlatformSMData
{
    public uint SlotHash;
    public int WaypointIndex;
}

public struct MovingPlatformForceMovementPreset
{
    public MovingPlatformSMData Data;
    public float Speed;
}
