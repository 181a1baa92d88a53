namespace Pexa.Common.LocoStateMachine.Conditions.MovingPlatform;

/// <summary>A platform of the machine, identified by the hash of its view slot's name, and one of the platform's
/// waypoints.</summary>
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
