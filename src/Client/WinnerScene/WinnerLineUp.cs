namespace Pexa.Client.WinnerScene;

/// <summary>Who stands in the winner scene, in the order of its spots.</summary>
public static class WinnerLineUp
{
    /// <summary>The winners, and on the spots that they leave free the best of the others.</summary>
    public static IEnumerable<RoundResultPlayerModel> For(RoundResultUpdateSystemState result, bool isBlitz, int spots)
    {
        var winners = (isBlitz ? ForBlitz(result, spots) : ForDefault(result)).ToList();
        var others = result.Teams.SelectMany(team => team.Players).Except(winners);
        return winners.Concat(others.Take(spots - winners.Count));
    }

    /// <summary>The whole winning team; the local player first, when among the winners.</summary>
    static IEnumerable<RoundResultPlayerModel> ForDefault(RoundResultUpdateSystemState result) =>
        result
            .Teams.Where(team => team.HasWinner)
            .Take(1)
            .SelectMany(team => team.Players)
            .OrderByDescending(player => player is { IsLocalPlayer: true, IsWinner: true });

    /// <summary>The best team of several players, or the best single players who passed. The last spot is the local player's, if he
    /// passed and has no better one.</summary>
    static IEnumerable<RoundResultPlayerModel> ForBlitz(RoundResultUpdateSystemState result, int spots)
    {
        if (result.IsCoop)
            return result.Teams.Take(1).SelectMany(team => team.Players);
        var passed = result.Teams.TakeWhile(team => team.Ranking.Place <= result.TeamToPass).ToList();
        var last = passed.Skip(spots - 1).OrderByDescending(team => team.TeamInfo.LocalPlayerTeam).Take(1);
        return passed.Take(spots - 1).Concat(last).SelectMany(team => team.Players);
    }
}
