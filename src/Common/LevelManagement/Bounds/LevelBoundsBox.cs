namespace Pexa.Common.LevelManagement.Bounds;

/// <summary>The box that the level lies in.</summary>
public struct LevelBoundsBox : IComponent
{
    public Vector3 Min;
    public Vector3 Max;

    /// <summary>How a death outside is described; -1: in the usual way.</summary>
    public int DeathInfoIndex;
}

/// <summary>Which faces of the box kill those who cross them.</summary>
public struct OutOfBoundsKill : IComponent
{
    public bool KillLeft;
    public bool KillRight;
    public bool KillTop;
    public bool KillBottom;
    public bool KillFront;
    public bool KillBack;
}
