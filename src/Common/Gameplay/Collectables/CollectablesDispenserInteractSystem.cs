/*
 * Walks the trigger events of the physics step. For each contact between a filled dispenser and a
 * character it empties the dispenser, creates the collect effect and, in a world with authority,
 * requests the points. The changes go through a command buffer, so the state read in the loop
 * stays as it was, and the two collections carry what this update has already handed out. The
 * emptied state lets CollectablesUpdateSystem begin the next delay.
 */
using Pexa.Utils;

namespace Pexa.Common.Gameplay.Collectables;

/// <summary>Gives a collectable to the first character who touches it, and its points to the character's
/// player.</summary>
[InGroup<PredictedFixedStepGroup>]
[Before<AfterFrameDataSystemEcb>]
public sealed class CollectablesDispenserInteractSystem : SystemBase
{
    /// <summary>
    /// Dispensers given away in this update. Their state still shows the item until the commands
    /// are played back, so without this set a second character touching one would collect it too.
    /// </summary>
    readonly HashSet<Entity> _taken = new(12);
    readonly Dictionary<Entity, int> _scores = new(12);

    protected override void OnCreate()
    {
        Require<CollectablesDispenserState>();
        Require<WorldContext>();
        Require<CollectablesCommonDataTable>();
    }

    protected override void OnUpdate()
    {
        ref readonly var context = ref World.Singleton<WorldContext>();
        var table = World.Singleton<CollectablesCommonDataTable>();
        CommandBuffer? commands = null;
        _taken.Clear();
        _scores.Clear();
        foreach (ref readonly var contact in context.PhysicsWorld.TriggerEvents)
        {
            var dispenser = contact.EntityA;
            var character = contact.EntityB;
            if (
                !TriggerEventUtility.FindEntities<CollectablesDispenserState, PlayerLink>(
                    World,
                    ref dispenser,
                    ref character
                )
            )
                continue;
            var state = World.Get<CollectablesDispenserState>(dispenser);
            // The set is asked last, so that a contact refused for another reason doesn't mark the
            // dispenser as taken. With a pickup tick of 100, tick 100 is still refused and 101 is
            // accepted.
            if (
                state.CurrentItem == CollectablesType.None
                || state.DelayedTimeOfPickup.IsValid && !context.CurrentTick.IsNewerThan(state.DelayedTimeOfPickup)
                || !_taken.Add(dispenser)
            )
                continue;

            commands ??= World.Commands<AfterFrameDataSystemEcb>();
            // A type without an entry in the table gives neither effect nor points, but the
            // dispenser is emptied all the same.
            if (table.TryGetItemCommonData(state.CurrentItem, out var data))
            {
                CreateCollectEffect(commands, data, dispenser, character, context.CurrentTick);
                // The request replaces an earlier one of this tick, so it holds the sum of what the character
                // collected.
                var score = _scores[character] = _scores.GetValueOrDefault(character) + data.Value;
                if (World.HasAuthority)
                    commands.Add(
                        character,
                        new AddCoinScoreRequest
                        {
                            Player = World.Get<PlayerLink>(character).PlayerEntity,
                            Score = score,
                        }
                    );
            }
            // Replaces the whole state: no item, no spawn or pickup tick, and IsFirstSpawn false.
            // The update system then counts a new delay, or leaves a one-time dispenser empty.
            commands.Set(
                dispenser,
                new CollectablesDispenserState { DelayedTimeOfDestroy = state.DelayedTimeOfDestroy }
            );
        }
    }

    void CreateCollectEffect(
        CommandBuffer commands,
        in CollectablesCommonData data,
        Entity dispenser,
        Entity character,
        NetworkTick now
    )
    {
        if (data.CollectEffect.PresetId.IsEmpty || data.DontPlayForOthers && !World.IsEnabled<OwnedLocally>(character))
            return;
        commands.Create(
            data.CollectEffect.At(World.Get<LocalTransform>(dispenser)) with
            {
                Target = dispenser,
                Start = now,
                AssociatedWithEntity = character,
            }
        );
    }
}
