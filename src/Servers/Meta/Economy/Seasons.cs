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

    /// <summary>Takes the next reward beyond the last level. Returns null until the points for it are there.</summary>
    public static Loot? TakeEndless(MetaCall call)
    {
        var season = call.Player.FandraPassSeason;
        var box = new
        {
            id = season.Id,
            playerProgress = call.Progress,
            rewardsClaimed = season.InfiniteRewards,
            seed = season.Seed,
        };
        if (call.Rules.Find<Reward>("getFandraPassInfiniteReward", box) is not { } reward)
            return null;
        season.InfiniteRewards++;
        season.Seed = reward.NewSeed;
        return reward.Loot;
    }

    /// <param name="boxes">Rewards beyond the last level that are given with those of the levels.</param>
    public static CombinedReward RewardOf(MetaCall call, Levels levels, List<Loot> boxes)
    {
        var season = call.Player.FandraPassSeason;
        var request = new
        {
            id = season.Id,
            playerProgress = call.Progress,
            seed = season.Seed,
            freeLevels = levels.Free,
            paidLevels = levels.Paid,
            boxes,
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
            var boxes = new List<Loot>();
            while (TakeEndless(call) is { } box)
                boxes.Add(box);
            if (unclaimed.Free.Length + unclaimed.Paid.Length + boxes.Count > 0)
            {
                var loot = RewardOf(call, unclaimed, boxes).Loot;
                leftOver = Orders.Create(call, AssetsChangeReason.FandraPassReward, loot);
            }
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
