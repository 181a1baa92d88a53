namespace Pexa.Client.WinnerScene;

/// <summary>Chooses the players in the winner scene, in the order of its spawn points.</summary>
public static class WinnerLineUp
{
    public static IEnumerable<RoundResultPlayerModel> For(
        RoundResultUpdateSystemState result,
        bool isBlitz,
        int spawnPoints
    ) => isBlitz ? ForBlitz(result, spawnPoints) : ForDefault(result);

    /// <summary>Returns the whole winning team. The local player comes first if they are among the winners.</summary>
    static IEnumerable<RoundResultPlayerModel> ForDefault(RoundResultUpdateSystemState result) =>
        result
            .Teams.Where(team => team.HasWinner)
            .Take(1)
            .SelectMany(team => team.Players)
            .OrderByDescending(player => player is { IsLocalPlayer: true, IsWinner: true });

    /// <summary>Returns the best team, or without teams the best players who passed. The last spawn point goes to the
    /// local player if they passed but have none yet.</summary>
    static IEnumerable<RoundResultPlayerModel> ForBlitz(RoundResultUpdateSystemState result, int spawnPoints)
    {
        if (result.IsCoop)
            return result.Teams.Take(1).SelectMany(team => team.Players);
        var passed = result.Teams.TakeWhile(team => team.Ranking.Place <= result.TeamToPass).ToList();
        var last = passed.Skip(spawnPoints - 1).OrderByDescending(team => team.TeamInfo.LocalPlayerTeam).Take(1);
        return passed.Take(spawnPoints - 1).Concat(last).SelectMany(team => team.Players);
    }
}
