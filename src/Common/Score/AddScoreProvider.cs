namespace Pexa.Common.Score;

/// <summary>Changes the scores of teams. All changes go through this class.</summary>
public static class AddScoreProvider
{
    /// <param name="multiplier">Factor for points won, which depends on the time of the round. It doesn't apply to
    /// penalties.</param>
    public static void AddScore(
        World world,
        DynamicBuffer<ScoreStorageComponent> scores,
        in AddScoreRequest request,
        float multiplier
    )
    {
        if (!ScoreExtension.TryGetTeamId(world, request.Player, out var team))
            return;
        if (team >= scores.Length)
            scores.Resize(team + 1);
        ref var entry = ref scores[team];
        if (!Change(entry.score, request.Score, multiplier, world.Get<ScorePolicy>(request.Player), out var changed))
            return;
        if (world.SingletonEntity<ScoreChange>() is { IsNull: false } list)
            world
                .Buffer<ScoreChange>(list)
                .Add(
                    new ScoreChange
                    {
                        Player = request.Player,
                        Points = changed - entry.score,
                        Item = request.Item,
                    }
                );
        entry.score = changed;
        entry.ScoreContributor = request.Player;
    }

    /// <summary>Calculates a score after a change. Returns false if the player's policy doesn't allow the
    /// change.</summary>
    public static bool Change(int score, int change, float multiplier, in ScorePolicy policy, out int changed)
    {
        changed = score;
        if (change > 0)
            change = Math.Max(1, MathF.Round(change * multiplier, MidpointRounding.AwayFromZero).TruncToInt());
        if (change < 0 && policy.IgnorePenalty)
            return false;
        var sum = Math.Max(0, score + (change * policy.Multiplier).TruncToInt());
        if (policy.HasLimit && sum >= policy.Limit)
            return false;
        changed = sum;
        return true;
    }
}
