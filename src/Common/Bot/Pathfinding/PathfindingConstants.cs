namespace Pexa.Common.Bot.Pathfinding;

/// <summary>Maximum distances from the navigation mesh for different purposes, in metres.</summary>
public static class PathfindingConstants
{
    public const float NavMeshSampleHowFarFromTargetCanBeDistance = 4;
    public const float NavMeshSampleCheckDiveIntoAbyssDistance = 0.5f;
    public const float NavMeshSampleReturnToNavMeshDistance = 5;
    public const float NavMeshSampleCloseEnoughDistance = 1.4f;
    public const float NavMeshSampleDefaultDistance = 1;
    public const float NavMeshSampleAreaSearchDistance = 2;

    /// <summary>Square of the distance within which a character counts as standing on the navigation mesh.</summary>
    public const float OnNavMesh = 1e-10f;

    /// <summary>Offset of debug lines, which would be hidden by the ground otherwise.</summary>
    public static readonly Vector3 DrawnAbove = new(0, 0.15f, 0);
}
