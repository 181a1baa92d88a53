/*
 * Carries out the cheats that act on players and their characters: kills, respawns, items, skins,
 * wheel slots and forced input. ReadHeroCheats maps message types to handlers, and cheats that
 * name a character are traced to its player first, so that the variants for one player and for all
 * share a method. The handlers check tags, ranges and table entries and return without effect if a
 * check fails. Taunts and button presses are stored as ForcedInput entities, which
 * ForcedInputSystem turns into commands over several ticks.
 */
namespace Pexa.Common.RPC.Cheats;

public sealed partial class MatchCheatSystem
{
    /// <summary>Maximum delay of a cheat, in seconds.</summary>
    const float MaxDelay = 60;

    /// <summary>Maximum distance of a spawn point from the centre of the level, in metres.</summary>
    const float MaxDistance = 10_000;

    void ReadHeroCheats()
    {
        Read<ChangeNameRequest>(cheat => World.Set(Sender, new Name { Value = cheat.NewName.Text }));
        Read<KillPlayerRpcRequest>(cheat => Kill(PlayerWith(cheat.PlayerId)));
        Read<RespawnPlayerRpcRequest>(Respawn);
        Read<CharacterResetRpcRequest>(cheat =>
            (cheat.ResetAll ? Players() : [PlayerWith(cheat.PlayerId)]).ForEach(Reset)
        );

        Read<SetPlayerItemRpcRequest>(cheat => GiveItem(PlayerOf(cheat.Character), cheat.ItemType, cheat.SkinId));
        Read<SetItemForAllPlayersRpcRequest>(cheat =>
            Players().ForEach(player => GiveItem(player, cheat.ItemType, cheat.SkinId))
        );
        Read<InfiniteItemRpcRequest>(cheat => ToggleInfiniteItem(PlayerOf(cheat.Character)));

        Read<SetSkinForPlayerRpcRequest>(cheat => SetSkin(PlayerOf(cheat.Character), cheat.Skin));
        Read<SetSkinForAllPlayersRpcRequest>(cheat => Players().ForEach(player => SetSkin(player, cheat.Skin)));
        Read<SetWheelActionRpcRequest>(cheat => PutOnWheel(cheat.Player, cheat.SlotId, cheat.WheelSlot));
        Read<SetWheelActionForAllPlayersRpcRequest>(cheat =>
            Players().ForEach(player => PutOnWheel(player, cheat.SlotId, cheat.WheelSlot))
        );

        Read<PlayTauntRpcRequest>(PlayTaunt);
        Read<SelectCustomizationSlotRpcRequest>(SelectSlot);
        Read<PerformAttackForAllPlayersRpcRequest>(_ => PressForAll(Buttons.Tap, 0));
        Read<PerformJumpAndAttackForAllPlayersRpcRequest>(cheat =>
        {
            PressForAll(Buttons.Jump, 0);
            PressForAll(Buttons.Tap, cheat.Delay);
        });
    }

    /// <summary>
    /// Converts a delay to the tick at which it ends, limited to MaxDelay: 90 seconds count as 60.
    /// A negative delay or NaN fails the comparison with zero and counts as no delay.
    /// </summary>
    NetworkTick After(float seconds) =>
        Now.Add(
            TimeExtensions.TicksByRate(
                seconds > 0 ? Math.Min(seconds, MaxDelay) : 0,
                World.Singleton<TickRate>().SimulationTickRate
            )
        );

    void Kill(Entity player)
    {
        if (CharacterOf(player) is { IsNull: false } character)
            World.Get<Health>(character).Hp = 0;
    }

    void Reset(Entity player)
    {
        if (!CharacterOf(player).IsNull)
            LevelResetSystemsHelper.HandleCharacterReset(World, player);
    }

    void Respawn(RespawnPlayerRpcRequest cheat)
    {
        var character = CharacterOf(PlayerWith(cheat.Identity));
        var point = cheat.SpawnPoint;
        // The negated comparison also rejects a position with NaN coordinates, which a plain
        // "greater than" test would let through.
        if (character.IsNull || !(point.Position.Length() <= MaxDistance))
            return;

        // A rotation must be a unit quaternion, so its squared length may differ from 1 by less
        // than 0.01. Otherwise, for example if it is all zeros, the identity is used.
        var isRotation = MathF.Abs(point.Rotation.LengthSquared() - 1) < 0.01f;
        World.Create(
            new CharacterSpawner
            {
                Strategy = cheat.Strategy,
                SpawnTime = After(cheat.DelayMilliseconds / 1000f),
                Character = character,
                DeathPoint = World.Get<LocalTransform>(character).Position,
                SpawnPoint = point with { Rotation = isRotation ? point.Rotation : Quaternion.Identity },
                IsForced = true,
            }
        );
    }

    /// <summary>Gives an item to a character. The type None empties the hand. If the item doesn't have the skin, it
    /// gets its base skin.</summary>
    void GiveItem(Entity player, ItemType type, int skinId)
    {
        var character = CharacterOf(player);
        var isKnown = World.Singleton<ItemCommonDataTable>().TryGetItemConsumablesData(type, out var consumables);
        // None may lack an entry in the table, but another unknown type must stop here, because
        // Holding uses its value as an index.
        if (character.IsNull || !isKnown && type != ItemType.None)
            return;

        World.Set(character, new ItemDropView());
        World.Set(character, ItemConsumableData.Fresh(consumables, World.Singleton<TickRate>().SimulationTickRate));
        World.Set(character, type == ItemType.None ? default : Holding(type, skinId));
    }

    ItemHandCharacter Holding(ItemType type, int skinId)
    {
        var skins = World.Singleton<ItemSkinsDataTable>();
        var itemId = World.SingletonBuffer<ItemIdElement>()[type.EnumValue].Id;
        if (!skins.HasItemViewData(itemId, skinId, out _))
            skins.TryGetItemBaseSkinID(itemId, out skinId);
        return new ItemHandCharacter
        {
            Type = type,
            Status = ItemStatus.Active,
            EquipTick = Now,
            SkinId = skinId,
        };
    }

    /// <summary>
    /// The tag sits on the player, and InfiniteItemSystem follows the link to the character, so the
    /// effect carries over if the player gets another character.
    /// </summary>
    void ToggleInfiniteItem(Entity player)
    {
        if (World.Has<InfiniteItemTag>(player))
            World.Remove<InfiniteItemTag>(player);
        else if (World.Has<PlayerTag>(player))
            World.Add<InfiniteItemTag>(player);
    }

    void SetSkin(Entity player, Skin skin)
    {
        // The two limits differ: with a count of 3, grade 3 is refused but MetaShader 3 is
        // accepted.
        var isKnown =
            World.Singleton<CharacterSkinReferenceMapBlob>().Blob.TryGetValue(skin.Id, out var hero)
            && skin.Grade < hero.SkinGradesCount
            && skin.MetaShader <= hero.MetaShaderCount;
        if (!isKnown || !World.Has<PlayerTag>(player))
            return;

        World.Set(player, skin);
        if (CharacterOf(player) is { IsNull: false } character)
            World.Set(character, skin);
    }

    void PutOnWheel(Entity player, int index, WheelSlot slot)
    {
        if (World.Has<PlayerTag>(player) && index is >= 0 and < WheelSlot.MaxSlots)
            World.Buffer<WheelSlot>(player).Put(index, slot);
    }

    /// <summary>
    /// Borrows the last slot of the wheel: ForcedInputSystem puts the taunt there on the first tick
    /// and restores the player's own content on release, so the taunt needn't be on the wheel.
    /// </summary>
    void PlayTaunt(PlayTauntRpcRequest cheat)
    {
        var taunt = new WheelSlot { CustomizationType = PlayerSetup.TauntSlots, Id = cheat.TauntID };
        if (World.Has<PlayerTag>(cheat.Player))
            World.Create(new ForcedInput(cheat.Player, Now) { Slot = WheelSlot.MaxSlots - 1, TemporarySlot = taunt });
    }

    void SelectSlot(SelectCustomizationSlotRpcRequest cheat)
    {
        // The check against the buffer's length must come before the cast, because a byte above
        // 127 would become a negative sbyte.
        if (World.Has<PlayerTag>(cheat.Player) && cheat.Slot < World.Buffer<WheelSlot>(cheat.Player).Length)
            World.Create(new ForcedInput(cheat.Player, Now) { Slot = (sbyte)cheat.Slot });
    }

    void PressForAll(Buttons button, float delay) =>
        Players().ForEach(player => World.Create(new ForcedInput(player, After(delay)) { Button = button }));
}
