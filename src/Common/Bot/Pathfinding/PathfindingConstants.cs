namespace Pexa.Common.Bot.Pathfinding;

/// <summary>How far the ground may be away, in metres.</summary>
public static class PathfindingConstants
{
    public const float NavMeshSampleHowFarFromTargetCanBeDistance = 4;
    public const float NavMeshSampleCheckDiveIntoAbyssDistance = 0.5f;
    public const float NavMeshSampleReturnToNavMeshDistance = 5;
    public const float NavMeshSampleCloseEnoughDistance = 1.4f;
    public const float NavMeshSampleDefaultDistance = 1;
    public const float NavMeshSampleAreaSearchDistance = 2;

    /// <summary>Who is this near to the ground, by the square, stands on it.</summary>
    public const float OnNavMesh = 1e-10f;

    /// <summary>Lines on the ground itself would be hidden by it.</summary>
    public static readonly Vector3 DrawnAbove = new(0, 0.15f, 0);
}
