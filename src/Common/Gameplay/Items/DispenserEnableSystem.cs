namespace Pexa.Common.Gameplay.Items;

/// <summary>Pauses and resumes dispensers as the state machines of level objects ask. A dispenser that was waiting to
/// refill starts its wait again.</summary>
[InGroup<PredictedFixedStepGroup>]
[Before<AfterFrameDataSystemEcb>]
public sealed class DispenserEnableSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<DispenserEnableRequest>();
        Require<WorldContext>();
    }

    protected override void OnUpdate()
    {
        ref readonly var context = ref World.Singleton<WorldContext>();
        var commands = World.Commands<AfterFrameDataSystemEcb>();
        foreach (var row in Query<DispenserEnableRequest>())
        {
            commands.Destroy(row.Entity);
            var request = row.Get<DispenserEnableRequest>();
            if (!World.TryGet(request.Entity, out ItemDispenserState state) || !request.IsEnabled && !state.IsPause)
                continue;

            state.IsPause = request.IsEnabled;
            if (
                !state.IsPause
                && state.DelayedTimeOfSpawn.IsValid
                && World.TryGet(request.Entity, out ItemDispenser dispenser)
            )
            {
                state.DelayedTimeOfSpawn = context.CurrentTick.Add(
                    TimeExtensions.TicksByRate(dispenser.FirstSpawnDelay, context.SimulationTickRate)
                );
                state.IsFirstSpawn = true;
            }
            commands.Set(request.Entity, state);
        }
    }
}
