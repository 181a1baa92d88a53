namespace Pexa.Common.LocoStateMachine.Settings;

public struct PullUpPreset
{
    public float Duration;
    public float HorizontalOffset;
    public float VerticalOffset;
    public bool ShowDebugGizmos;
    public bool ShowDebugLogs;
    public WarpToPointPreset WarpToPointPreset;
    public bool DontSetPositionOnStart;
    public bool UseLedgePointData;
}

/// <summary>Settings for pulling a character to a point, such as a ledge. The speeds are the minimum speeds at the
/// start.</summary>
public struct WarpToPointPreset
{
    public float MinWarpToLedgeSpeedHor;
    public float MinWarpToLedgeSpeedVerRise;
    public float MinWarpToLedgeSpeedVerFall;
    public bool LogWarpToLedgeSpeed;
    public Vector3 Offset;
}

public struct GetUpPreset
{
    public float GetUpTime;
}
