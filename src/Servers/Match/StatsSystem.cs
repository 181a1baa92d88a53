using Engine.Entities;
using Engine.Netcode;
using Pexa.Common;
using Pexa.Common.Bot;
using Pexa.Common.Character;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.GameFlow;
using Pexa.Common.Input;
using Pexa.Common.Items;
using Pexa.Common.Player;
using Pexa.Common.Score;
using Pexa.Generated;

namespace Pexa.Servers.Match;

/// <summary>Counts what humans do in play, for their profiles and quests. What a bot does in somebody's place counts for nobody.</summary>
[InGroup<EndPredictedSimulationSystemGroup>]
sealed class StatsSystem : RoomSystem
{
    /// <summary>With what each character was last hit; a fall comes long after the reaction is over.</summary>
    readonly Dictionary<Entity, ItemType> _hitWith = [];
    Query _characters = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        Require<GameFlowData>();
        Require<KillScoreSettings>();
        _characters = Query().All<PlayerLink, HitmarkHolder, HitReactionComponent>().All<IsDead, Knockout>();
    }

    protected override void OnUpdate()
    {
        if (World.Singleton<GameFlowData>().CurrentState != GameFlowState.Play)
        {
            _hitWith.Clear();
            return;
        }

        var now = World.Singleton<NetworkTime>().ServerTick;
        foreach (var row in _characters)
        {
            CountDeeds(row, now);
            CountBlows(row, now);
        }
    }

    bool IsHuman(Entity player) => World.Has<PlayerStats>(player) && !World.Has<BotTag>(player);

    void CountDeeds(in Row character, NetworkTick now)
    {
        var player = character.Get<PlayerLink>().PlayerEntity;
        if (!IsHuman(player))
            return;

        ref var stats = ref World.Get<PlayerStats>(player);
        if (character.Get<CharacterTauntData>().StartTick == now)
            stats.TauntUsageCount++;
        if (character.Get<CurrentInput>().EmojiSlotSelected() && !character.Get<Health>().IsDead)
            stats.EmojiUsageCount++;
        if (character.Get<ItemHandCharacter>() is var hand && hand.EquipTick == now)
            stats.CollectPickups(hand.Type.EnumValue);
    }

    void CountBlows(in Row victim, NetworkTick now)
    {
        var mark = victim.Get<HitmarkHolder>();
        var rate = World.Singleton<TickRate>().SimulationTickRate;
        var isOthers = mark.HitTick.IsValid && mark.Player != victim.Get<PlayerLink>().PlayerEntity;
        if (
            !isOthers
            || !IsHuman(mark.Player)
            || ScoreExtension.IsSuicide(World.Singleton<KillScoreSettings>(), mark.HitTick, now, rate)
        )
            return;

        if (mark.HitTick == now)
            _hitWith[victim.Entity] = victim.Get<HitReactionComponent>().ItemType;
        var item = _hitWith.GetValueOrDefault(victim.Entity);
        var isHand = item == ItemType.None;
        var isMelee =
            !isHand
            && !World
                .Singleton<ItemWithRangedWeaponAssociationSingletonStorage>()
                .TryGetItemRangedPresetHash(item, out _);

        ref var stats = ref World.Get<PlayerStats>(mark.Player);
        if (mark.HitTick == now)
            stats.IncrementHits(item.EnumValue, isMelee, isHand, false, false);
        if (victim.Get<Knockout>().Tick == now)
            stats.IncrementKnockouts(item.EnumValue, isMelee, isHand, false, false);
        if (victim.Get<IsDead>().DeathTime == now)
            stats.IncrementKills(item.EnumValue, isMelee, isHand, false, false);
    }
}
