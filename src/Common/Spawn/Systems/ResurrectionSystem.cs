/*
 * Compares each character's DeathTime with the current server tick and creates a CharacterSpawner
 * entity on a match. RespawnPointsSystem, which is ordered after this system, completes that
 * request once its spawn time has come.
 */
namespace Pexa.Common.Spawn.Systems;

/// <summary>Requests the next life for each character who died in this tick.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<PredictedFixedStepGroup>]
[After<CharacterLocomotionSystem>]
public sealed class ResurrectionSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<NetworkTime>();
        Require<IsDead>();
        Require<RespawnSettings>();
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<NetworkTime>().ServerTick;
        using var commands = World.NewCommands();
        foreach (var row in World.Query<IsDead, LocalTransform>())
        {
            // Exact equality gives one request per death, although the character stays dead for
            // many ticks.
            if (row.Get<IsDead>().DeathTime != now)
                continue;
            // IsForced stays false, so the limit on lives applies. The place of death is stored
            // now because the body may move during the delay.
            commands.Create(
                new CharacterSpawner
                {
                    Strategy = World.HasSingleton<RaceCheckpointParent>()
                        ? SpawnPointStrategy.Race
                        : SpawnPointStrategy.Default,
                    SpawnTime = now.FromTickWithOffsetSeconds(
                        World.Time,
                        World.Singleton<RespawnSettings>().RespawnDelay
                    ),
                    Character = row.Entity,
                    DeathPoint = row.Get<LocalTransform>().Position,
                }
            );
        }
        commands.Playback();
    }
}
