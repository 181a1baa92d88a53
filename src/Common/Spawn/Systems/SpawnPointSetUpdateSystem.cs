namespace Pexa.Common.Spawn.Systems;

/// <summary>Switches to the next set of spawn points when the time of the current one is over. The times of all sets
/// are counted from the start of play.</summary>
[RunsIn(WorldKind.Server)]
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
public sealed class SpawnPointSetUpdateSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<RespawnSystemPreset>();
        Require<NetworkTime>();
        Require<SharedData>();
        Require<GameFlowData>();
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<NetworkTime>().ServerTick;
        if (!now.IsValid)
            return;
        ref var preset = ref World.Singleton<RespawnSystemPreset>();
        if (World.Singleton<GameFlowData>().CurrentState != GameFlowState.Play)
        {
            preset.SpawnPointSetIndex = 0;
            preset.StartTime = now;
        }
        else if (
            preset.CanSwitchState
            && preset.StartTime.IsValid
            && now.TicksSince(preset.StartTime) >= (preset.SpawnPointSet.MatchTime / DeltaTime).TruncToInt()
        )
            preset.SpawnPointSetIndex = (preset.SpawnPointSetIndex + 1) % preset.Length;
    }
}
