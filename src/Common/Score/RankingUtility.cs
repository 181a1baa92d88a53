using Pexa.Utils.Logging;

namespace Pexa.Common.Score;

/// <summary>Ranks the teams by score, then by who passed the last gate of a race earlier. Equal teams get the same
/// rank.</summary>
public static class RankingUtility
{
    /// <summary>Sorts by higher scores, then earlier times, then lower ids. No two entries are equal.</summary>
    public static readonly Comparison<Ranking> ScoreComparerDescending = (x, y) =>
        x.Score != y.Score ? y.Score.CompareTo(x.Score)
        : x.PassedTime != y.PassedTime ? x.PassedTime.CompareTo(y.PassedTime)
        : x.TeamId.CompareTo(y.TeamId);

    /// <summary>Ranks the teams for which scores are stored. The list of scores ends with the last team that has ever
    /// earned points, so those after it have no rank.</summary>
    /// <param name="isRace">Whether earlier times decide between equal scores.</param>
    public static void UpdateRankingBuffer(
        World world,
        DynamicBuffer<ScoreStorageComponent> scores,
        DynamicBuffer<Ranking> ranking,
        bool isRace
    )
    {
        ranking.Clear();
        ranking.Resize(scores.Length);
        foreach (var row in world.Query<TeamInfo, Identity, TeamMember>())
        {
            var id = row.Get<Identity>().ID;
            if (id < ranking.Length)
                ranking[id] = new Ranking
                {
                    Team = row.Entity,
                    TeamId = id,
                    Score = scores[id].score,
                    PassedTime = isRace ? PassedTime(world, row) : 0,
                };
        }
        for (var i = 0; i < ranking.Length; i++)
        {
            if (!ranking[i].Team.IsNull)
                continue;
            world.Error($"[Ranking] Team entity not found for index {i}");
            ranking[i] = new Ranking
            {
                TeamId = i,
                Score = int.MinValue,
                PassedTime = uint.MaxValue,
            };
        }
        Place(ranking.Span);
        foreach (var entry in ranking)
            world.Log($"[Ranking] teamId={entry.TeamId} place={entry.Place} ({entry.Score}, {entry.PassedTime})");
    }

    /// <summary>Sorts the entries and sets their ranks, from 1.</summary>
    public static void Place(Span<Ranking> ranking)
    {
        ranking.Sort(ScoreComparerDescending);
        for (var i = 0; i < ranking.Length; i++)
        {
            var isLevel =
                i > 0 && ranking[i].Score == ranking[i - 1].Score && ranking[i].PassedTime == ranking[i - 1].PassedTime;
            ranking[i].Place = isLevel ? ranking[i - 1].Place : i + 1;
        }
    }

    /// <summary>Returns the tick at which the member who stands last in the team's list reached their last
    /// checkpoint.</summary>
    static uint PassedTime(World world, in Row team)
    {
        var members = team.Buffer<TeamMember>();
        if (members.IsEmpty)
            return 0;
        return world.TryGet(members[^1].Player, out LastCheckpointTime last) && last.ReachTime.IsValid
            ? last.ReachTime.Index
            : uint.MaxValue;
    }
}

/// <summary>Updates the ranking by the rules of the world's current level.</summary>
public readonly struct CalculatedRankingTrait(World world)
{
    public void UpdateRankingBuffer(DynamicBuffer<ScoreStorageComponent> scores, DynamicBuffer<Ranking> ranking) =>
        RankingUtility.UpdateRankingBuffer(world, scores, ranking, world.HasSingleton<RaceCheckpointParent>());
}
