namespace Pexa.Common.LevelManagement.Bounds;

/// <summary>The bounds of the level.</summary>
public struct LevelBoundsBox : IComponent
{
    public Vector3 Min;
    public Vector3 Max;

    /// <summary>Index of the text that describes a death outside the bounds; -1 for the default text.</summary>
    public int DeathInfoIndex;
}

/// <summary>Which faces of the bounds kill the characters who cross them.</summary>
public struct OutOfBoundsKill : IComponent
{
    public bool KillLeft;
    public bool KillRight;
    public bool KillTop;
    public bool KillBottom;
    public bool KillFront;
    public bool KillBack;
}
