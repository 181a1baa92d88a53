namespace Pexa.Common.Spawn.Components;

/// <summary>The spawn points of the level, and the index of the set that is in use.</summary>
public struct RespawnSystemPreset : IComponent
{
    public int SpawnPointSetIndex;

    /// <summary>Start of play, from which the times of the sets are counted.</summary>
    public NetworkTick StartTime;
    public SpawnPointSettings SettingsRef;

    public readonly SpawnPointSet SpawnPointSet => SettingsRef.Sets[SpawnPointSetIndex];
    public readonly int Length => SettingsRef.Sets.Length;
    public readonly bool CanSwitchState => SpawnPointSet.MatchTime > 0 && Length - SpawnPointSetIndex > 1;

    public readonly SpawnPoint GetRandomPoint(uint seed) => SeededPick(SettingsRef.AllPoints, seed);

    /// <summary>Picks a random point. The same seed always picks the same point.</summary>
    public static SpawnPoint SeededPick(ReadOnlySpan<SpawnPoint> points, uint seed)
    {
        var x = seed + 62;
        x = x ^ 61 ^ x >> 16;
        x *= 9;
        x ^= x >> 4;
        x *= 0x27D4EB2D;
        x ^= x >> 15;
        return points[new XorShift(x).NextInt(points.Length)];
    }
}
