/*
 * Takes each simulated dispenser through a cycle kept in its state: empty without a spawn tick,
 * empty and waiting for that tick, then filled. It stays filled until
 * CollectablesDispenserInteractSystem resets the state, which starts the cycle again.
 */
namespace Pexa.Common.Gameplay.Collectables;

/// <summary>Refills the dispensers of coins and other collectables after their delay.</summary>
[InGroup<PredictedFixedStepGroup>]
public sealed class CollectablesUpdateSystem : SystemBase
{
    Query _dispensers = null!;

    protected override void OnCreate()
    {
        Require<TickRate>();
        Require<WorldContext>();
        Require(
            _dispensers = Query().All<CollectablesDispenser, CollectablesDispenserState>().Simulated(),
            nameof(CollectablesDispenser)
        );
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<WorldContext>().CurrentTick;
        var tickRate = World.Singleton<TickRate>().SimulationTickRate;
        foreach (var row in _dispensers)
        {
            ref var dispenser = ref row.Get<CollectablesDispenser>();
            ref var state = ref row.Get<CollectablesDispenserState>();
            if (state.CurrentItem != CollectablesType.None || dispenser.OneTimeSpawn && !state.IsFirstSpawn)
                continue;
            // The delay counts from the first update that finds the dispenser empty and without a
            // tick. The item appears only after the tick has passed: with a spawn tick of 160, at
            // 161.
            if (!state.DelayedTimeOfSpawn.IsValid)
                state.DelayedTimeOfSpawn = now.Add(TimeExtensions.TicksByRate(dispenser.Delay, tickRate));
            else if (now.IsNewerThan(state.DelayedTimeOfSpawn))
            {
                state.CurrentItem = dispenser.CollectablesType;
                state.IsFirstSpawn = false;
                state.SpawnTick = now;
                state.DelayedTimeOfSpawn = default;
            }
        }
    }
}
