/*
 * Compares the checkpoints of each team's members during play and stores the result in the race
 * buffer, at the index of the team's id. OnUpdate records the slowest member through
 * SetCheckpoint, adds what PointsOfArrivals returns, and then sets or clears the tick of the
 * finish. The order of arrival is the size of _finished, which is shared by all teams and emptied
 * outside play.
 */
namespace Pexa.Common.GameRule.Race.Systems;

/// <summary>Records the progress of each team, which is that of its slowest member, and when the last member has
/// finished. If there is a <see cref="RaceCoopScoreTable"/>, players earn points for their team by the order of
/// arrival.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<PredictedFixedStepGroup>]
[After<PhysicsGroup>]
[Before<CheckWinConditionsSystem>]
public sealed class RaceProgressSystem : SystemBase
{
    readonly HashSet<Entity> _finished = [];
    Query _teams = null!;

    protected override void OnCreate()
    {
        Require<RaceCheckpointParent>();
        Require<RaceStorageComponent>();
        Require<GameFlowData>();
        Require<NetworkTime>();
        _teams = Query().All<Identity, TeamMember>();
    }

    protected override void OnUpdate()
    {
        var state = World.Singleton<GameFlowData>().CurrentState;
        if (state != GameFlowState.Play)
        {
            _finished.Clear();
            return;
        }
        var track = World.Singleton<RaceCheckpointParent>();
        var race = World.SingletonBuffer<RaceStorageComponent>();
        foreach (var row in _teams)
        {
            int team = row.Get<Identity>().ID;
            var members = row.Buffer<TeamMember>();
            // The characters of winners are removed from the level, but their progress is kept.
            if (
                members.IsEmpty
                || team < race.Length
                    && race[team].PointIndex == track.CheckpointCount
                    && race[team].AllPassedTick.IsValid
            )
                continue;
            // Must come first, as SetCheckpoint enlarges the buffer when the team has no entry
            // yet. An empty team must not get here: Slowest would return int.MaxValue, which would
            // be stored as a finished race.
            race.SetCheckpoint(team, Slowest(members), state, track);
            race[team].Score += PointsOfArrivals(members, track.CheckpointCount);
            if (race[team].PointIndex < track.CheckpointCount)
                race[team].AllPassedTick = default;
            else if (!race[team].AllPassedTick.IsValid)
                race[team].AllPassedTick = World.Singleton<NetworkTime>().ServerTick;
        }
    }

    int Slowest(DynamicBuffer<TeamMember> members)
    {
        var slowest = int.MaxValue;
        foreach (var member in members)
            slowest = Math.Min(slowest, CheckpointsOf(member.Player));
        return slowest;
    }

    int PointsOfArrivals(DynamicBuffer<TeamMember> members, int checkpointCount)
    {
        if (!World.TrySingleton(out RaceCoopScoreTable table))
            return 0;
        var points = 0;
        // Add is reached only for those who have finished and is true once for each. With a table
        // of 10, 6 and 3, the third to arrive brings 3 points and the fourth 0.
        foreach (var member in members)
            if (CheckpointsOf(member.Player) >= checkpointCount && _finished.Add(member.Player))
                points += table.Data.Score.ElementAtOrDefault(_finished.Count - 1);
        return points;
    }

    /// <summary>
    /// A player without a character counts as 0 checkpoints, which is why OnUpdate leaves out teams
    /// that have finished.
    /// </summary>
    int CheckpointsOf(Entity player)
    {
        World.TryGet(player, out CharacterLink link);
        World.TryGet(link.CharacterEntity, out RaceCheckpointReachComponent reached);
        return reached.Checkpoint;
    }
}
