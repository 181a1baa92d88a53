namespace Pexa.Common.GameRule.Race;

public static class RaceExtension
{
    /// <summary>Returns the progress of a player's team, or zeros if it is not known.</summary>
    public static RaceStorageComponent GetCheckpoint(
        this DynamicBuffer<RaceStorageComponent> race,
        World world,
        Entity player
    ) => ScoreExtension.TryGetTeamId(world, player, out var team) && team < race.Length ? race[team] : default;

    /// <summary>Records how many checkpoints a team has passed, but only during play.</summary>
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
