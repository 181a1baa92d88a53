using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class FandraPassClaimReward : MetaHandler<FandraPassClaimRewardRequest>
{
    sealed record EndlessSettings(int RewardsPerDay);

    protected override IMessage? Handle(MetaCall call, FandraPassClaimRewardRequest request)
    {
        // The season may have ended while the claim was on its way. In that case its reward was already sent as an
        // order.
        if (request.SeasonId == call.Player.FandraPassSeason.Id - 1)
            return null;
        MetaError.Unless(request.SeasonId == call.Player.FandraPassSeason.Id, RequestErrorCode.FandraPassInvalid);
        if (request.Single is { } single)
            Claim(call, OneOf(Seasons.Unclaimed(call), single));
        else if (request.All)
            Claim(call, Seasons.Unclaimed(call));
        else
            ClaimEndless(call, request.Infinite);
        return null;
    }

    static Seasons.Levels OneOf(Seasons.Levels unclaimed, FandraPassRewardLevel single)
    {
        MetaError.Unless(
            (single.Paid ? unclaimed.Paid : unclaimed.Free).Contains(single.Level),
            RequestErrorCode.FandraPassInvalid
        );
        return single.Paid ? new Seasons.Levels([], [single.Level]) : new Seasons.Levels([single.Level], []);
    }

    static void Claim(MetaCall call, Seasons.Levels levels)
    {
        var season = call.Player.FandraPassSeason;
        var reward = Seasons.RewardOf(call, levels, []);
        Orders.AddLoot(call, reward.Loot);
        season.CommonRewards = Claims.With(season.CommonRewards, levels.Free);
        season.PaidRewards = Claims.With(season.PaidRewards, levels.Paid);
        season.Seed = reward.Seed;
    }

    /// <summary>Claims a reward beyond the last level.</summary>
    /// <param name="ordinal">Number of the reward, counted from 1. It must be the next one.</param>
    static void ClaimEndless(MetaCall call, int ordinal)
    {
        var season = call.Player.FandraPassSeason;
        var perDay = call.Rules.Call<EndlessSettings>("getFandraPassInfiniteRewardSettings").RewardsPerDay;
        MetaError.Unless(
            ordinal == season.InfiniteRewards + 1 && season.InfiniteRewardsPerPeriod < perDay,
            RequestErrorCode.FandraPassInvalid
        );
        var loot = Seasons.TakeEndless(call) ?? throw new MetaError(RequestErrorCode.FandraPassInvalid);
        Orders.AddLoot(call, loot);
        season.InfiniteRewardsPerPeriod++;
    }
}
