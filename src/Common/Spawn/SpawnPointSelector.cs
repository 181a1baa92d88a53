namespace Pexa.Common.Spawn;

/// <summary>Chooses the point at which a dead character comes back.</summary>
public static class SpawnPointSelector
{
    /// <summary>Returns the best point that is not blocked, or one by the set's fallback strategy.</summary>
    public static SpawnPoint SelectSpawnPoint(
        in CharacterSpawner request,
        in RespawnSystemPreset preset,
        ReadOnlySpan<Vector3> others
    )
    {
        var set = preset.SpawnPointSet;
        if (request.Strategy != SpawnPointStrategy.Default)
            return Pick(set, request.Strategy, request);
        var evaluator = new SpawnPointEvaluator
        {
            DistanceToEnemyToBlock = set.DistanceToEnemyToBlock,
            DistanceToEnemyWeight = preset.SettingsRef.DistanceToEnemyWeight,
            DistanceToDeathPointWeight = preset.SettingsRef.DistanceToDeathPointWeight,
            DeathPoint = request.DeathPoint,
            EnemiesPositions = others,
        };
        return evaluator.FindBestSpawnPoint(set.RespawnPoints, out var best)
            ? best
            : Pick(set, set.FallbackStrategy, request);
    }

    /// <summary>Returns a point at the last checkpoint that the character has passed.</summary>
    /// <param name="checkpoints">Number of checkpoints that the character has passed, over all laps.</param>
    /// <param name="perLap">Number of checkpoints in a lap.</param>
    public static SpawnPoint RaceSpawnPoint(
        in CharacterSpawner request,
        in RespawnSystemPreset preset,
        int checkpoints,
        int perLap,
        ReadOnlySpan<Vector3> others
    )
    {
        var sets = preset.SettingsRef.Sets;
        var set = sets[Math.Min(Math.Max(checkpoints - 1, 0) % Math.Max(perLap, 1), sets.Length - 1)];
        var evaluator = new SpawnPointEvaluator
        {
            DistanceToEnemyToBlock = 0.5f,
            DistanceToEnemyWeight = 0.4f,
            DistanceToDeathPointWeight = 0.65f,
            DeathPoint = request.DeathPoint,
            EnemiesPositions = others,
        };
        return evaluator.FindBestSpawnPoint(set.RespawnPoints, out var best)
            ? best
            : Pick(set, set.FallbackStrategy, request);
    }

    static SpawnPoint Pick(SpawnPointSet set, SpawnPointStrategy strategy, in CharacterSpawner request)
    {
        var points = set.RespawnPoints;
        if (strategy == SpawnPointStrategy.RandomPoint)
            return RespawnSystemPreset.SeededPick(points, request.SpawnTime.Raw);
        var chosen = 0;
        for (var i = 1; i < points.Length; i++)
        {
            var distance = Vector3.Distance(points[i].Position, request.DeathPoint);
            var best = Vector3.Distance(points[chosen].Position, request.DeathPoint);
            if (
                strategy == SpawnPointStrategy.NearestPoint && distance < best
                || strategy == SpawnPointStrategy.FarPoint && distance > best
            )
                chosen = i;
        }
        return points[chosen];
    }
}
