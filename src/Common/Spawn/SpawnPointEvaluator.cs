namespace Pexa.Common.Spawn;

/// <summary>Scores spawn points by their distance from the place of death, and from the nearest other
/// character.</summary>
public readonly ref struct SpawnPointEvaluator
{
    public required float DistanceToEnemyToBlock { get; init; }
    public required float DistanceToEnemyWeight { get; init; }
    public required float DistanceToDeathPointWeight { get; init; }
    public required Vector3 DeathPoint { get; init; }
    public required ReadOnlySpan<Vector3> EnemiesPositions { get; init; }

    /// <summary>Finds the point with the highest score that is not blocked. Of several equal ones, it is the
    /// first.</summary>
    public bool FindBestSpawnPoint(ReadOnlySpan<SpawnPoint> points, out SpawnPoint best)
    {
        best = default;
        var bestScore = float.MinValue;
        var found = false;
        foreach (ref readonly var point in points)
        {
            if (!CheckPoint(point))
                continue;
            var score = EvaluatePoint(point);
            if (!(score > bestScore))
                continue;
            best = point;
            bestScore = score;
            found = true;
        }
        return found;
    }

    /// <summary>Returns false if another character is too near to the point.</summary>
    public bool CheckPoint(in SpawnPoint point)
    {
        foreach (var enemy in EnemiesPositions)
            if (Vector3.DistanceSquared(enemy, point.Position) < DistanceToEnemyToBlock * DistanceToEnemyToBlock)
                return false;
        return true;
    }

    public bool IsBlockedByDistanceToEnemies(in SpawnPoint point) => !CheckPoint(point);

    public float EvaluatePoint(in SpawnPoint point)
    {
        var score = GetDistanceToDeathPoint(point) * DistanceToDeathPointWeight;
        return EnemiesPositions.Length == 0 ? score : score + GetDistanceToClosestEnemy(point) * DistanceToEnemyWeight;
    }

    public float GetDistanceToDeathPoint(in SpawnPoint point) => Vector3.Distance(DeathPoint, point.Position);

    public float GetDistanceToClosestEnemy(in SpawnPoint point)
    {
        var closest = float.MaxValue;
        foreach (var enemy in EnemiesPositions)
            if (Vector3.Distance(enemy, point.Position) is var distance && distance < closest)
                closest = distance;
        return closest;
    }
}
