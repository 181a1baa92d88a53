using System.Numerics;
using Engine.Entities;
using Engine.Maths;
using Engine.Netcode;
using Engine.Scenes;
using Engine.Transforms;
using Google.Protobuf.Collections;
using Pexa.Common;
using Pexa.Common.Character;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Combat.FrameData;
using Pexa.Common.GameFlow;
using Pexa.Common.Input;
using Pexa.Common.Items;
using Pexa.Common.LevelManagement;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.Player;
using Pexa.Common.Score;
using Pexa.Generated;
using Pexa.Server.Dto;

namespace Pexa.Servers.Match;

/// <summary>The analytics of whole rounds. They cover the same players as the other statistics: humans, for as long as
/// they play themselves. All times are in seconds.</summary>
sealed partial class StatsSystem
{
    /// <summary>Seconds of the round that one entry of <see cref="CoreAnalyticsData.ActivePlayers"/> and of
    /// <see cref="CoreAnalyticsData.PointsEarnedDelta"/> stands for. The last entry may stand for less.</summary>
    const float SampleLength = 10;

    /// <summary>What the analytics remember of a player from tick to tick.</summary>
    sealed class PlayerRecord
    {
        /// <summary>Start of play, or the player's last respawn.</summary>
        public NetworkTick LifeStart;
        public int PointsInLife;
        public bool IsDead;

        /// <summary>Start of the last blow. The character's own value is shifted by each hit stop.</summary>
        public NetworkTick BlowStart;

        /// <summary>The last attack that has landed.</summary>
        public (AttackType Type, NetworkTick Start) Landed;
    }

    sealed class PickupRecord(string name)
    {
        public readonly PickupData Data = new() { PickupType = name };
        public readonly HashSet<Entity> Holders = [];
        public int HeldTicks;
    }

    /// <summary>Counts of the current round.</summary>
    sealed class RoundRecord
    {
        public readonly CoreAnalyticsData Data = new();
        public readonly Dictionary<Entity, PlayerRecord> Players = [];
        public readonly Dictionary<ItemType, PickupRecord> Pickups = [];
        public NetworkTick WaitStart,
            PlayStart,
            SampleStart;
        public int ActivePlayers,
            PointsInSample;
        public int Deaths,
            Knockouts,
            Kills,
            TicksWithoutControl;
        public int Respawns,
            TicksBetweenRespawns,
            PointsBetweenRespawns;
    }

    RoundRecord _round = new();

    float Seconds(int ticks) => ticks * World.Singleton<TickRate>().Step;

    static float Average(float sum, int count) => count == 0 ? 0 : sum / count;

    PlayerRecord RecordOf(Entity player)
    {
        if (!_round.Players.TryGetValue(player, out var record))
            _round.Players[player] = record = new PlayerRecord { LifeStart = _round.PlayStart };
        return record;
    }

    PickupRecord RecordOf(ItemType item)
    {
        if (!_round.Pickups.TryGetValue(item, out var record))
        {
            _round.Pickups[item] = record = new PickupRecord(NameOf<ItemType>(item.EnumValue));
            _round.Data.PickupsData.Add(record.Data);
        }

        return record;
    }

    /// <summary>Returns the name that designers use for the value.</summary>
    string NameOf<T>(int value) => World.Singleton<EnumNames>().GetName<T>(value).ToString();

    /// <summary>Counts what players show while they wait for the round.</summary>
    void CountWait(NetworkTick now)
    {
        if (!_round.WaitStart.IsValid)
            _round.WaitStart = now;
        foreach (var character in _characters)
            if (character.Get<PlayerLink>().PlayerEntity is var player && IsHuman(player))
                CountShown(
                    character,
                    player,
                    now,
                    _round.Data.EmojiUsageBeforeMatchData,
                    _round.Data.TauntUsageBeforeMatchData
                );
    }

    void CountShown(
        in Row character,
        Entity player,
        NetworkTick now,
        RepeatedField<CustomizationUsedData> emojis,
        RepeatedField<CustomizationUsedData> taunts
    )
    {
        if (StartsTaunt(character, now))
            Count(taunts, character.Get<CharacterTauntData>().TauntID);
        if (TryGetEmoji(character, now, out var emoji))
            Count(emojis, emoji);

        static void Count(RepeatedField<CustomizationUsedData> uses, int id)
        {
            if (uses.FirstOrDefault(use => use.Id == id) is not { } entry)
                uses.Add(entry = new CustomizationUsedData { Id = id });
            entry.UsageCount++;
        }
    }

    void BeginTick(in GameFlowData flow, NetworkTick now)
    {
        if (!_round.PlayStart.IsValid)
            _round.PlayStart = _round.SampleStart = flow.StateChangeTick;
        if (Seconds(now.TicksSince(_round.SampleStart)) >= SampleLength)
            TakeSample(now);
        _round.ActivePlayers = 0;
    }

    /// <summary>Adds how many players have a hero in the level, and by how much the points of all players have changed
    /// since the last sample, penalties included.</summary>
    void TakeSample(NetworkTick now)
    {
        _round.Data.ActivePlayers.Add(_round.ActivePlayers);
        _round.Data.PointsEarnedDelta.Add(_round.PointsInSample);
        _round.SampleStart = now;
        _round.PointsInSample = 0;
    }

    void CountPoints()
    {
        var changes = World.SingletonBuffer<ScoreChange>();
        foreach (var change in changes)
        {
            if (!IsHuman(change.Player))
                continue;
            _round.PointsInSample += change.Points;
            RecordOf(change.Player).PointsInLife += change.Points;
            if (change.Item != ItemType.None)
                RecordOf(change.Item).Data.TotalPointEarned += change.Points;
        }

        changes.Clear();
    }

    void Analyse(in Row character, Entity player, NetworkTick now)
    {
        var record = RecordOf(player);
        _round.ActivePlayers++;
        CountShown(character, player, now, _round.Data.EmojiUsageOnMatchData, _round.Data.TauntUsageOnMatchData);
        CountLives(record, character.Get<IsDead>().DeathTime, now);

        // Who lies, flies or is dead has no control: their state takes no input.
        if (!character.Get<LocoStateMachineComponent>().IsEnabled(LocoFeatureMask.GeneralInput))
            _round.TicksWithoutControl++;

        ref readonly var attack = ref character.Get<FrameDataComponent>();
        if (attack.FrameDataBeginTime == now)
            record.BlowStart = now;
        if (character.Get<ItemHandCharacter>() is { } hand && hand.Type != ItemType.None)
            CountItem(character, player, hand, attack, now);
    }

    void CountLives(PlayerRecord record, NetworkTick death, NetworkTick now)
    {
        if (death == now)
            _round.Deaths++;
        if (record.IsDead && !death.IsValid)
        {
            _round.Respawns++;
            _round.TicksBetweenRespawns += now.TicksSince(record.LifeStart);
            _round.PointsBetweenRespawns += record.PointsInLife;
            record.LifeStart = now;
            record.PointsInLife = 0;
        }

        record.IsDead = death.IsValid;
    }

    void CountItem(
        in Row character,
        Entity player,
        in ItemHandCharacter hand,
        in FrameDataComponent attack,
        NetworkTick now
    )
    {
        var pickup = RecordOf(hand.Type);
        pickup.HeldTicks++;
        pickup.Holders.Add(player);
        if (hand.EquipTick == now)
            CountOrigin(pickup.Data, hand.Type, character.Get<LocalTransform>().Position);

        // A use is a pull of the trigger, or a blow. Blows come in series, which count once, by their first blow.
        var isBlow = attack.FrameDataBeginTime == now && attack.ItemWithFrameDataBegin == hand.Type;
        if (isBlow || hand.Triggered == now && IsRanged(hand.Type))
            pickup.Data.UseCount++;
        if (isBlow && attack.SeriesCounter == 0)
            CountSeries(pickup.Data, attack.CurrentTrick);
    }

    void CountSeries(PickupData pickup, TrickSeriesType type)
    {
        var name = NameOf<TrickSeriesType>(type.EnumValue);
        if (pickup.SeriesTypes.FirstOrDefault(series => series.SeriesType == name) is not { } entry)
            pickup.SeriesTypes.Add(entry = new SeriesTypeData { SeriesType = name });
        entry.UseCount++;
    }

    /// <summary>Counts from where an item was taken in this tick: from the nearest dispenser, or dropped item, that has
    /// just given one of this type.</summary>
    void CountOrigin(PickupData pickup, ItemType item, Vector3 position)
    {
        var nearest = float.PositiveInfinity;
        var isDropped = false;
        foreach (var row in World.Query<ItemDispenserState, LocalTransform>())
        {
            var state = row.Get<ItemDispenserState>();
            var distance = Vector3.Distance(position, World.WorldTransform(row.Entity).Position);
            if (state.CurrentItem != ItemType.None || state.PrevItem != item || distance >= nearest)
                continue;
            nearest = distance;
            isDropped = !row.Has<ItemDispenser>();
        }

        if (isDropped)
            pickup.PickItemFromGroundCount++;
        else if (float.IsFinite(nearest))
            pickup.PickItemFromDispenserCount++;
    }

    /// <summary>Counts a hit with an item. An attack that hits several characters lands once.</summary>
    void AnalyseHit(Entity player, in HitReactionComponent reaction)
    {
        if (reaction.ItemType == ItemType.None || IsHazard(reaction.ActualSource))
            return;

        var type = reaction.HitReactionFromAttackType;
        var name = NameOf<AttackType>(type.EnumValue);
        var attacks = RecordOf(reaction.ItemType).Data.AttackTypes;
        if (attacks.FirstOrDefault(attack => attack.AttackType == name) is not { } entry)
            attacks.Add(entry = new AttackTypeData { AttackType = name });
        entry.HitCount++;

        var record = RecordOf(player);
        var attack = (type, IsRanged(reaction.ItemType) ? reaction.AttackStartTick : record.BlowStart);
        if (record.Landed == attack)
            return;
        record.Landed = attack;
        entry.LandCount++;
    }

    /// <summary>Works out the averages, and leaves the analytics to the report on the round.</summary>
    void EndAnalytics(NetworkTick now)
    {
        TakeSample(now);
        var data = _round.Data;
        data.BattleId = Room.Plan.BattleId;
        data.Map = World.Singleton<SceneLibrary>().NameOf(World.Singleton<LoadLevelSystemData>().LoadedSceneHash);
        data.RoundLength = Seconds(now.TicksSince(_round.PlayStart)).RoundToInt();

        // The delay is the time for which the round has waited for its players, with the countdown.
        if (_round.WaitStart.IsValid)
            data.TimestampDelay = Seconds(_round.PlayStart.TicksSince(_round.WaitStart)).RoundToInt();

        var players = _round.Players.Count;
        data.AvgPlayersDeath = Average(_round.Deaths, players);
        data.AvgPlayersKnockoutsDone = Average(_round.Knockouts, players);
        data.AvgPlayersKillsDone = Average(_round.Kills, players);
        data.AvgPlayersTimeWithNoControl = Average(Seconds(_round.TicksWithoutControl), players);

        // The start of play counts as the first respawn of each player.
        data.AvgPlayersTimeBetweenResp = Average(Seconds(_round.TicksBetweenRespawns), _round.Respawns);
        data.AvgPlayersPointsBetweenResp = Average(_round.PointsBetweenRespawns, _round.Respawns);
        foreach (var pickup in _round.Pickups.Values)
        {
            pickup.Data.TotalPlayersWithPickupDuration = Seconds(pickup.HeldTicks);
            pickup.Data.AvgPlayersWithPickupDuration = Average(Seconds(pickup.HeldTicks), pickup.Holders.Count);
        }

        Entity[] present = [.. _round.Players.Keys.Where(IsHuman)];
        var scores = World.SingletonBuffer<ScoreStorageComponent>();
        data.AvgLoserScore = present
            .Where(player => !World.Get<WinnerTag>(player).IsWinner)
            .Select(player => (float)scores.GetScore(World, player).score)
            .DefaultIfEmpty()
            .Average();
        data.AvgTimeToPass = present
            .Select(player => World.Get<PassedTag>(player))
            .Where(passed => passed is { IsPassed: true, Tick.IsValid: true })
            .Select(passed => Seconds(passed.Tick.TicksSince(_round.PlayStart)))
            .DefaultIfEmpty()
            .Average();

        Room.Analytics = data;
        _round = new RoundRecord();
    }
}
