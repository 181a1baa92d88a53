using Engine.Character;
using Engine.Entities;
using Engine.Netcode;
using Pexa.Common;
using Pexa.Common.Bot;
using Pexa.Common.Character;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.GameFlow;
using Pexa.Common.Input;
using Pexa.Common.Items;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.Player;
using Pexa.Common.Score;
using Pexa.Common.Triggers;
using Pexa.Generated;
using Pexa.Utils.Extensions;

namespace Pexa.Servers.Match;

/// <summary>Counts what humans do in a match, for their profiles and quests. What a bot does while it replaces a player
/// isn't counted.</summary>
[InGroup<EndPredictedSimulationSystemGroup>]
sealed partial class StatsSystem : RoomSystem
{
    const string MegaKnock = nameof(MegaKnock);

    enum Effect
    {
        Hit,
        Knockout,
        Kill,
    }

    /// <summary>A hit as the statistics classify it.</summary>
    /// <param name="Pickup">The id that the menus use for the toy or weapon; 0 for none.</param>
    readonly record struct Blow(int Pickup, bool IsMelee, bool IsHand, bool IsEnvironment, bool IsFlying, bool IsMega);

    /// <summary>The last blow that each character took. It is remembered because a fatal fall may come long after the
    /// hit reaction is over.</summary>
    readonly Dictionary<Entity, Blow> _blows = [];

    /// <summary>The effects that each player has caused in this tick. A second effect of the same kind counts as a
    /// multiple hit, knockout or kill.</summary>
    readonly HashSet<(Entity Player, Effect Effect)> _effects = [];
    Query _characters = null!;

    /// <summary>When the round was planned to end. It is remembered because the game flow overwrites the time when a
    /// round ends early.</summary>
    NetworkTick _roundEnd;

    protected override void OnCreate()
    {
        base.OnCreate();
        Require<GameFlowData>();
        Require<KillScoreSettings>();
        _characters = Query().All<PlayerLink, HitmarkHolder, HitReactionComponent>().All<IsDead, Knockout>();
        World.AddBuffer<ScoreChange>(World.Create());
    }

    protected override void OnUpdate()
    {
        var flow = World.Singleton<GameFlowData>();
        var now = World.Singleton<NetworkTime>().ServerTick;
        CountPoints();
        if (flow.CurrentState != GameFlowState.Play)
        {
            _blows.Clear();
            RecordTimeLeft();
            _roundEnd = default;
            if (flow.CurrentState is GameFlowState.Prepare or GameFlowState.Ready)
                CountWait(now);
            else if (_round.PlayStart.IsValid)
                EndAnalytics(now);
            return;
        }

        _roundEnd = flow.EndTime;
        _effects.Clear();
        RecordTimeLeft();
        BeginTick(flow, now);
        foreach (var row in _characters)
        {
            CountActions(row, now);
            CountBlows(row, now);
        }
    }

    bool IsHuman(Entity player) => World.Has<PlayerStats>(player) && !World.Has<BotTag>(player);

    bool IsRanged(ItemType item) =>
        World.Singleton<ItemWithRangedWeaponAssociationSingletonStorage>().TryGetItemRangedPresetHash(item, out _);

    int PickupOf(ItemType item) =>
        item == ItemType.None ? 0 : World.SingletonBuffer<ItemIdElement>()[item.EnumValue].Id;

    void RecordTimeLeft()
    {
        if (!_roundEnd.IsValid || _roundEnd == TimeExtensions.InfiniteTick)
            return;

        var step = World.Singleton<TickRate>().Step;
        foreach (var row in World.Query<PlayerStats, PassedTag>())
            if (row.Get<PassedTag>() is { IsPassed: true, Tick.IsValid: true } passed)
                row.Get<PlayerStats>().TimeRemainingBeforePassed = Math.Max(
                    0,
                    _roundEnd.TicksSince(passed.Tick) * step
                );
    }

    void CountActions(in Row character, NetworkTick now)
    {
        var player = character.Get<PlayerLink>().PlayerEntity;
        if (!IsHuman(player))
            return;

        ref var stats = ref World.Get<PlayerStats>(player);
        ref readonly var machine = ref character.Get<LocoStateMachineComponent>();
        var hand = character.Get<ItemHandCharacter>();
        Analyse(character, player, now);
        if (StartsTaunt(character, now))
            stats.TauntUsageCount++;
        if (TryGetEmoji(character, now, out _))
            stats.EmojiUsageCount++;
        if (hand.EquipTick == now)
            stats.CollectPickups(PickupOf(hand.Type));
        if (hand.Triggered == now && IsRanged(hand.Type))
            stats.RangedWeaponUsageCount++;
        if (HasBegun(machine, LocoFeatureMask.Zipline))
            stats.ZiplinesUsageCount++;
        if (HasBegun(machine, LocoFeatureMask.PullUp))
            stats.PullUpsUsageCount++;
    }

    static bool StartsTaunt(in Row character, NetworkTick now) => character.Get<CharacterTauntData>().StartTick == now;

    /// <summary>Finds the emoji that a player picks in this tick. A hero who is new has not picked what is still chosen
    /// from before.</summary>
    bool TryGetEmoji(in Row character, NetworkTick now, out int id)
    {
        var input = character.Get<CurrentInput>();
        World
            .TryBuffer<WheelSlot>(character.Get<PlayerLink>().PlayerEntity)
            .TryGetWheelSlotData(input.Value.EmojiSlot, out var slot);
        id = slot.Id;
        return id != 0
            && input.EmojiSlotSelected()
            && !character.Get<Health>().IsDead
            && World.TryBuffer<Input>(character.Entity).TryGetLatest(now.Add(-1), out _);
    }

    /// <summary>Whether the feature has started in this tick. Only its first state counts, since one ride or knockout
    /// leads through several.</summary>
    static bool HasBegun(in LocoStateMachineComponent machine, LocoFeatureMask feature) =>
        machine.IsStart(feature) && !machine.IsFinish(feature);

    void CountBlows(in Row victim, NetworkTick now)
    {
        var lastHit = victim.Get<HitmarkHolder>();
        var rate = World.Singleton<TickRate>().SimulationTickRate;
        var isHitByOther = lastHit.HitTick.IsValid && lastHit.Player != victim.Get<PlayerLink>().PlayerEntity;
        if (
            !isHitByOther
            || !IsHuman(lastHit.Player)
            || ScoreExtension.IsSuicide(World.Singleton<KillScoreSettings>(), lastHit.HitTick, now, rate)
        )
            return;

        var reaction = victim.Get<HitReactionComponent>();
        if (lastHit.HitTick == now)
        {
            Count(lastHit.Player, Effect.Hit, _blows[victim.Entity] = BlowOf(reaction, lastHit.Character), now);
            AnalyseHit(lastHit.Player, reaction);
        }

        // A player who was knocked into a hazard was still struck with a fist or a toy, so the item of that blow is
        // kept.
        var blow = _blows.GetValueOrDefault(victim.Entity) with
        {
            IsEnvironment = IsHazard(reaction.ActualSource),
        };
        if (HasBegun(victim.Get<LocoStateMachineComponent>(), LocoFeatureMask.Knockout))
            Count(lastHit.Player, Effect.Knockout, blow, now);
        if (victim.Get<IsDead>().DeathTime == now)
            Count(lastHit.Player, Effect.Kill, blow, now);
    }

    bool IsHazard(Entity source) => World.Has<SpecialObject>(source);

    Blow BlowOf(in HitReactionComponent reaction, Entity attacker)
    {
        if (IsHazard(reaction.ActualSource))
            return new Blow { IsEnvironment = true };

        var item = reaction.ItemType;
        var kind = World.Singleton<EnumNames>().GetName<HitReactionType>(reaction.HitReactionType.EnumValue);
        return new Blow
        {
            Pickup = PickupOf(item),
            IsHand = item == ItemType.None,
            IsMelee = item != ItemType.None && !IsRanged(item),
            IsFlying = !IsRanged(item) && World.TryGet(attacker, out KinematicCharacterBody body) && !body.IsGrounded,
            IsMega = kind == MegaKnock,
        };
    }

    void Count(Entity player, Effect effect, in Blow blow, NetworkTick now)
    {
        ref var stats = ref World.Get<PlayerStats>(player);
        var isMultiple = !_effects.Add((player, effect));
        switch (effect)
        {
            case Effect.Hit:
                stats.IncrementHits(blow.Pickup, blow.IsMelee, blow.IsHand, blow.IsEnvironment, blow.IsFlying);
                if (isMultiple)
                    stats.IncrementMultiHits(now, blow.Pickup, blow.IsMelee, blow.IsHand);
                break;
            case Effect.Knockout:
                stats.IncrementKnockouts(blow.Pickup, blow.IsMelee, blow.IsHand, blow.IsEnvironment, blow.IsFlying);
                stats.MegaKnockouts += blow.IsMega ? 1 : 0;
                _round.Knockouts++;
                if (isMultiple)
                    stats.IncrementMultiKnockouts(now, blow.Pickup, blow.IsMelee, blow.IsHand);
                break;
            case Effect.Kill:
                stats.IncrementKills(blow.Pickup, blow.IsMelee, blow.IsHand, blow.IsEnvironment, blow.IsFlying);
                stats.MegaKnockoutKills += blow.IsMega ? 1 : 0;
                _round.Kills++;
                if (isMultiple)
                    stats.IncrementMultiKills(now, blow.Pickup, blow.IsMelee, blow.IsHand);
                break;
        }
    }
}
