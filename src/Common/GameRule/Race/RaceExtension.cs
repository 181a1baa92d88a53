namespace Pexa.Common.GameRule.Race;

public static class RaceExtension
{
    /// <summary>How far a player's team has come; all zero while nothing is known.</summary>
    public static RaceStorageComponent GetCheckpoint(
        this DynamicBuffer<RaceStorageComponent> race,
        World world,
        Entity player
    ) => ScoreExtension.TryGetTeamId(world, player, out var team) && team < race.Length ? race[team] : default;

    /// <summary>Notes, during play, how many checkpoints a team has reached.</summary>
    public static void SetCheckpoint(
        this DynamicBuffer<RaceStorageComponent> race,
        int team,
        int reached,
        GameFlowState state,
        in RaceCheckpointParent track
    )
    {
        if (state != GameFlowState.Play)
            return;
        if (team >= race.Length)
            race.Resize(team + 1);
        race[team].PointIndex = (byte)Math.Min(track.CheckpointCount, reached);
    }
}
