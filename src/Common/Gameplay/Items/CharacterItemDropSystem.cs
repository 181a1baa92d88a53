/*
 * Checks for each simulated holder whether a drop is wanted, builds a pickup from the hand and the
 * consumable data, and then clears both. The pickup is made from the dispenser template through a
 * command buffer played back at the end of the update, while the hand is cleared at once.
 */
namespace Pexa.Common.Items;

/// <summary>Drops the held item when the player presses the button, or when the state machine forces it. The item then
/// lies in front of the character, with the charges that are left, and others can take it.</summary>
[InGroup<PredictedFixedStepGroup>(Last = true)]
public sealed class CharacterItemDropSystem : SystemBase
{
    Query _holders = null!;

    protected override void OnCreate()
    {
        Require<ItemsViewDataTable>();
        Require<WorldContext>();
        Require<TickRate>();
        Require<ItemCommonDataTable>();
        Require<ConstantSingleton>();
        Require(
            _holders = Query()
                .All<ItemHandCharacter, ItemConsumableData, LocalTransform>()
                .All<CurrentInput, ItemPickupInteractionComponent, ItemDropView>()
                .Simulated(),
            nameof(ItemHandCharacter)
        );
    }

    protected override void OnUpdate()
    {
        ref readonly var context = ref World.Singleton<WorldContext>();
        using var commands = World.NewCommands();
        foreach (var row in _holders)
        {
            ref var hand = ref row.Get<ItemHandCharacter>();
            ref var remaining = ref row.Get<ItemConsumableData>();
            // A valid DisappearTime means that CharacterItemExpireSystem has found the item used
            // up and is about to remove it, so it can't be dropped any more.
            if (hand.Type == ItemType.None || hand.DisappearTime.IsValid)
                continue;
            // DisableDropping holds back only the button; a drop forced by the state machine still
            // happens.
            var isRequested =
                !row.Get<ItemPickupInteractionComponent>().DisableDropping
                && row.Get<CurrentInput>().Pressed(Buttons.Drop);
            if (!isRequested && !remaining.NeedDropFromSMAction)
                continue;

            row.Get<ItemDropView>().IsHardDrop = remaining.NeedDropFromSMAction;
            // Must run before the two resets, because `hand` and `remaining` refer to the
            // components themselves. Resetting `remaining` also clears NeedDropFromSMAction, so
            // one request drops one item.
            CreatePickup(commands, hand, remaining, row.Get<LocalTransform>(), context.CurrentTick);
            hand = default;
            remaining = default;
        }
        commands.Playback();
    }

    void CreatePickup(
        CommandBuffer commands,
        in ItemHandCharacter hand,
        in ItemConsumableData remaining,
        in LocalTransform character,
        NetworkTick now
    )
    {
        var items = World.Singleton<ItemCommonDataTable>();
        ref readonly var constants = ref World.Singleton<ConstantSingleton>();
        var tickRate = World.Singleton<TickRate>().SimulationTickRate;
        items.TryGetItemCommonData(hand.Type, out var data);

        var pickup = commands.Instantiate(items.DispenserTemplateEntity);
        if (World.TrySingleton(out LoadLevelSystemData level) && World.Has<CleanUpBuffer>(level.SceneEntity))
            commands.Append(level.SceneEntity, new CleanUpBuffer { Entity = pickup });
        // Both ticks count from the drop: the first uses the despawn delay, the second the delay
        // before the item can be picked up.
        commands.Set(
            pickup,
            ItemDispenserState.Loose(
                hand.Type,
                hand.SkinId,
                now.Add(TimeExtensions.TicksByRate(data.PickupDespawnAfterDropDelay, tickRate)),
                now.Add(TimeExtensions.TicksByRate(constants.PickupDelayAfterDrop, tickRate))
            )
        );
        // The offset is in the character's space, so the drop point turns with the character.
        commands.Set(pickup, LocalTransform.At(character.TransformPoint(constants.PickupDropOffset)));
        // Read from the template, as the pickup itself is created only at playback. The position
        // stored is the character's, not the drop point.
        if (World.TryGet(items.DispenserTemplateEntity, out CheckWallDispenserTag wall))
            commands.Set(pickup, wall with { Position = character.Position });

        if (!items.TryGetItemConsumablesData(hand.Type, out var consumables))
            return;
        // TimerTicks counts from EquipTick, so the time in the hand is taken off. An item equipped
        // with 600 ticks and dropped 150 ticks later leaves a pickup with 450.
        var used = consumables.HasTimer ? now.TicksSince(hand.EquipTick) : 0;
        commands.Set(
            pickup,
            new ItemConsumableData { Charges = remaining.Charges, TimerTicks = remaining.TimerTicks - used }
        );
    }
}
