using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers;

/// <summary>The season pass of a player.</summary>
static class Seasons
{
    /// <summary>Levels on the free and on the paid track.</summary>
    public sealed record Levels(int[] Free, int[] Paid);

    sealed record Tracks(Dictionary<int, Reward> Free, Dictionary<int, Reward> Paid);

    /// <summary>Returns the points at which each level is reached, by level.</summary>
    public static Dictionary<int, int> Costs(MetaCall call) =>
        call.Rules.Call<Dictionary<int, int>>("getFandraPassLvlUpCost", call.Player.FandraPassSeason.Id);

    public static int MaxLevel(MetaCall call) =>
        call.Rules.Call<int>("getFandraPassMaxLvl", call.Player.FandraPassSeason.Id);

    public static void AddPoints(MetaCall call, int points)
    {
        if (points == 0)
            return;
        var season = call.Player.FandraPassSeason;
        season.Points += points;
        var costs = Costs(call);
        var maxLevel = MaxLevel(call);
        while (season.Level < maxLevel && costs.TryGetValue(season.Level + 1, out var cost) && season.Points >= cost)
            season.Level++;
    }

    public static void OpenPaidTrack(MetaCall call, bool isPlus)
    {
        var season = call.Player.FandraPassSeason;
        season.Paid = true;
        if (!isPlus)
            return;
        season.Level = Math.Min(season.Level + call.Rules.Call<int>("getFandraPassPlusExtraLevels"), MaxLevel(call));
        season.Points = Math.Max(season.Points, Costs(call)[season.Level]);
    }

    /// <summary>Returns the levels whose rewards are reached and not yet claimed.</summary>
    public static Levels Unclaimed(MetaCall call)
    {
        var season = call.Player.FandraPassSeason;
        var range = new
        {
            id = season.Id,
            startLevel = 0,
            endLevel = season.Level,
            seed = season.Seed,
            playerProgress = call.Progress,
        };
        var tracks = call.Rules.Call<Tracks>("getFandraPassRewardsForLvlRange", range);
        return new Levels(
            [.. tracks.Free.Keys.Where(level => !Claims.Has(season.CommonRewards, level))],
            [.. tracks.Paid.Keys.Where(level => season.Paid && !Claims.Has(season.PaidRewards, level))]
        );
    }

    public static CombinedReward RewardOf(MetaCall call, Levels levels)
    {
        var season = call.Player.FandraPassSeason;
        var request = new
        {
            id = season.Id,
            playerProgress = call.Progress,
            seed = season.Seed,
            freeLevels = levels.Free,
            paidLevels = levels.Paid,
        };
        return call.Rules.Call<CombinedReward>("getFandraPassCombinedRewards", request);
    }

    /// <summary>Begins a new season and a new day if they are due.</summary>
    /// <returns>The order with the rewards that the player had not claimed in the old season; null if there are
    /// none.</returns>
    public static quibDTO.Order? StartDay(MetaCall call)
    {
        var player = call.Player;
        quibDTO.Order? leftOver = null;
        if (player.FandraPassSeason.Id != call.Calendar.Season)
        {
            var unclaimed = Unclaimed(call);
            if (unclaimed.Free.Length + unclaimed.Paid.Length > 0)
                leftOver = Orders.Create(call, AssetsChangeReason.FandraPassReward, RewardOf(call, unclaimed).Loot);
            Leave(call, unclaimed);
            player.FandraPassSeason = Enter(call, call.Calendar.Season);
        }
        var season = player.FandraPassSeason;
        if (Days.IsDue(call, season.InfiniteRewardsRefreshTime))
        {
            season.InfiniteRewardsPerPeriod = 0;
            season.InfiniteRewardsRefreshTime = Days.Next(call);
        }
        return leftOver;
    }

    /// <summary>Notes the season that the player leaves. If the machine's clock was wrong, it comes back when the clock is
    /// set right, with the pass that was paid for.</summary>
    /// <param name="paidOut">The levels whose rewards the player gets as they leave.</param>
    static void Leave(MetaCall call, Levels paidOut)
    {
        var season = call.Player.FandraPassSeason;
        season.CommonRewards = Claims.With(season.CommonRewards, paidOut.Free);
        season.PaidRewards = Claims.With(season.PaidRewards, paidOut.Paid);
        call.Notes.LeftSeasons[season.Id] = season.ToByteArray();
    }

    static FandraPassPlayerSeason Enter(MetaCall call, int id) =>
        call.Notes.LeftSeasons.Remove(id, out var left)
            ? FandraPassPlayerSeason.Parser.ParseFrom(left)
            : new FandraPassPlayerSeason { Id = id, Seed = Random.Shared.Next() };
}
