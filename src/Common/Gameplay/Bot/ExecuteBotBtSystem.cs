/*
 * Takes one BehaviorTreeManager through a fixed order of calls: Clear, TakeSnapshot,
 * SetSkillLevels, RunTrees, InputIsApplying, and then reads its Inputs into the characters'
 * command buffers. TakeSnapshot fills the manager's collections from the entities in the world and
 * derives the game mode from what it found. When no bot is active, the update ends right after
 * Clear. Checkpoint entities are not looked up every tick: UpdateCheckpointsCaches keeps them by
 * index and refreshes them when the track changes or the cache is over two seconds old.
 */
using Engine.Character;

namespace Pexa.Common.Gameplay.Bot;

/// <summary>Runs the bots once a tick: gives their behaviour trees a snapshot of the world, runs them, and hands their
/// decisions to the characters as commands, like those of any player.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<InputCommandGroup>]
[Before<ApplyInputSystem>]
public sealed class ExecuteBotBtSystem : SystemBase
{
    /// <summary>In seconds.</summary>
    const double HowOftenToUpdateCheckpointsCaches = 2;

    /// <summary>
    /// Holds the last snapshot's race progress. It is cleared outside races too, so no indices are
    /// left over from an earlier race.
    /// </summary>
    readonly Dictionary<Entity, int> _characterToCheckpointIndex = [];
    /// <summary>
    /// Links the two halves of the checkpoint data: the track maps names to indices, the entities
    /// carry names, and joining them gives _checkpointIndexToEntity.
    /// </summary>
    readonly Dictionary<FixedString32, Entity> _checkpointNameToEntity = [];
    readonly Dictionary<int, Entity> _checkpointIndexToEntity = [];
    /// <summary>
    /// Starts further back than the refresh interval, so a first call at time 0 already counts as
    /// due: 0 - (-3) = 3 &gt; 2.
    /// </summary>
    double _lastTimeCheckpointsCachesWereUpdated = -3;
    Entity _race;
    /// <summary>
    /// _vincible also matches characters that are invincible at the moment; TakeSnapshot skips
    /// those as it reads the rows.
    /// </summary>
    Query _characters = null!,
        _vincible = null!;

    protected override void OnCreate()
    {
        Require<BotsEnabled>();
        Require<BehaviorTreeManager>();
        // A character must have all of these to enter the snapshot, so one without
        // RaceCheckpointReachComponent is missing even outside races.
        _characters = Query()
            .All<LocalTransform, ItemHandCharacter>()
            .All<RaceCheckpointReachComponent, PlayerLink, TeamLink>();
        _vincible = Query().All<CharacterTag, LocalTransform, LocoStateMachineComponent>();
    }

    protected override void OnUpdate()
    {
        var btm = World.Singleton<BehaviorTreeManager>();
        // Has to come before TakeSnapshot, which only adds or overwrites entries and would
        // otherwise leave those of vanished entities in place.
        btm.Clear();
        if (!HasActiveBot(btm))
            return;
        TakeSnapshot(btm);
        btm.SetSkillLevels();
        var tick = World.Singleton<NetworkTime>().ServerTick;
        btm.RunTrees(tick.Index);
        btm.InputIsApplying();
        foreach (var (character, decided) in btm.Inputs)
        {
            // A decision for a character without a command buffer is dropped.
            if (World.TryBuffer<Input.Input>(character) is not { Exists: true } commands)
                continue;

            // Each bot decides only every second tick. In between, its command is guessed like any missing command.
            var input = btm.KeepOffAvoidedGround(character, decided) with
            {
                Tick = tick,
                TauntSlot = -1,
                EmojiSlot = -1,
            };
            commands.Put(input);
        }
    }

    static bool HasActiveBot(BehaviorTreeManager btm)
    {
        foreach (var bot in btm.ActiveBehaviors)
            if (bot.IsActive)
                return true;
        return false;
    }

    void TakeSnapshot(BehaviorTreeManager btm)
    {
        if (World.TrySingleton(out RoomSkillRating rating))
            btm.RatingProvider.SetRealRoomRating(rating.Value);
        // Without GameFlowData the match counts as started.
        btm.IsBeforeStart = World.TrySingleton(out GameFlowData flow) && flow.CurrentState < GameFlowState.Play;
        // An empty track does not count as a race, which also keeps the modulo by its count below
        // from dividing by zero.
        var isRace = World.TrySingleton(out RaceCheckpointParent track) && track.Data.EntityToIndex.Count > 0;
        if (isRace)
        {
            UpdateCheckpointsCaches(track.Data);
            // The cache can be up to two seconds old, so a checkpoint may have been destroyed
            // since.
            foreach (var checkpoint in _checkpointIndexToEntity.Values)
                if (World.Exists(checkpoint))
                    btm.AllPositions[checkpoint] = World.WorldTransform(checkpoint).Position;
        }
        _characterToCheckpointIndex.Clear();
        foreach (var row in _characters)
        {
            var character = row.Entity;
            ref readonly var transform = ref row.Get<LocalTransform>();
            var item = row.Get<ItemHandCharacter>().Type;
            btm.AllPositions[character] = btm.CharacterPositions[character] = transform.Position;
            btm.CharacterRotations[character] = transform.Rotation;
            // Characters lacking a body or a state machine get no motion entry. The velocity comes
            // from KinematicAndDynamicMovement where present, else from the body. The flag after
            // IsGrounded is true both for a character on a parent entity and for one on a zipline.
            if (
                World.TryGet(character, out KinematicCharacterBody body)
                && World.TryGet(character, out LocoStateMachineComponent machine)
            )
                btm.CharacterMotions[character] = new CharacterMotion(
                    World.TryGet(character, out KinematicAndDynamicMovement movement)
                        ? movement.DynamicVelocity
                        : body.RelativeVelocity,
                    body.IsGrounded,
                    !body.ParentEntity.IsNull || machine.IsEnabled(LocoFeatureMask.Zipline),
                    machine.IsEnabled(LocoFeatureMask.Zipline),
                    machine.CurrentStateName
                );
            btm.CharacterHoldPickup[character] = item != ItemType.None;
            btm.PickupHeldByCharacter[character] = item;
            btm.CharacterToTeam[character] = row.Get<TeamLink>().Team;
            // Negative progress counts as 0, and progress past the last checkpoint wraps round for
            // further laps. With 5 checkpoints, -1 gives 0, 5 gives 0 and 7 gives 2.
            if (isRace)
                _characterToCheckpointIndex[character] =
                    Math.Max(0, row.Get<RaceCheckpointReachComponent>().Checkpoint) % track.Data.EntityToIndex.Count;
        }
        // An index whose checkpoint entity is not in the cache gives the character no
        // RaceCheckpoints entry.
        foreach (var (character, index) in _characterToCheckpointIndex)
            if (_checkpointIndexToEntity.TryGetValue(index, out var checkpoint))
                btm.RaceCheckpoints[character] = checkpoint;

        // Empty dispensers are left out, so bots are given positions only of those that hold
        // something now.
        foreach (var row in World.Query<ItemDispenser, LocalTransform, ItemDispenserState>())
            if (row.Get<ItemDispenserState>().CurrentItem != ItemType.None)
                btm.AllPositions[row.Entity] = btm.DispenserPositions[row.Entity] = World
                    .WorldTransform(row.Entity)
                    .Position;
        foreach (var row in World.Query<CollectablesDispenser, LocalTransform, CollectablesDispenserState>())
            if (row.Get<CollectablesDispenserState>().CurrentItem != CollectablesType.None)
                btm.AllPositions[row.Entity] = btm.CollectablePositions[row.Entity] = World
                    .WorldTransform(row.Entity)
                    .Position;
        if (!isRace)
        {
            RecordPositions(btm, World.Query<SpawnPointSetup, LocalTransform>(), btm.SpawnPositions);
            RecordPositions(btm, World.Query<HitBox, LocoStateMachineComponent>(), btm.SwitchPositions);
        }
        // Must follow the loop over collectables dispensers, since one that holds a collectable is
        // what tells Coin from Deathmatch.
        btm.CurrentGameMode =
            isRace ? GameMode.Race
            : btm.CollectablePositions.Count > 0 ? GameMode.Coin
            : GameMode.Deathmatch;

        // Stores half the size: a Size of 4 is recorded as 2.
        foreach (var row in World.Query<AvoidedByBots, LocalTransform>())
            btm.AvoidedGround.Add((World.WorldTransform(row.Entity), row.Get<AvoidedByBots>().Size / 2));

        foreach (var row in _vincible)
        {
            if (row.Get<LocoStateMachineComponent>().IsEnabled(LocoFeatureMask.HitInvincibility))
                continue;
            var position = row.Get<LocalTransform>().Position;
            btm.VincibleCharacterPositions.Add(new BehaviorTreeManager.VincibleCharacter(row.Entity, position));
            btm.VincibleCharacterPositionsAsDictionary[row.Entity] = position;
        }
    }

    /// <summary>
    /// Writes each position both to the given dictionary and to AllPositions, so the two agree
    /// within a tick.
    /// </summary>
    void RecordPositions(BehaviorTreeManager btm, Query query, Dictionary<Entity, Vector3> positions)
    {
        foreach (var row in query)
            btm.AllPositions[row.Entity] = positions[row.Entity] = World.WorldTransform(row.Entity).Position;
    }

    /// <summary>
    /// Rebuilds both caches if the track entity is new or more than two seconds have passed. After
    /// a refresh at 10.0, the same track is read again at the first tick later than 12.0.
    /// </summary>
    void UpdateCheckpointsCaches(RaceCheckpointParentData track)
    {
        // The checkpoints of another map have the same indices, but are other entities.
        var current = World.SingletonEntity<RaceCheckpointParent>();
        if (current == _race && Elapsed - _lastTimeCheckpointsCachesWereUpdated <= HowOftenToUpdateCheckpointsCaches)
            return;
        _race = current;
        _lastTimeCheckpointsCachesWereUpdated = Elapsed;
        _checkpointNameToEntity.Clear();
        _checkpointIndexToEntity.Clear();
        foreach (var row in Query<RaceCheckpoint>())
            _checkpointNameToEntity[row.Get<RaceCheckpoint>().Name] = row.Entity;
        // A name without an entity is skipped and tried again at the next refresh.
        foreach (var (name, index) in track.EntityToIndex)
            if (_checkpointNameToEntity.TryGetValue(name, out var checkpoint))
                _checkpointIndexToEntity[index] = checkpoint;
    }
}
