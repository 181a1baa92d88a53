/*
 * Pays out path rewards for levels the player has reached, either a single one or all that are
 * unclaimed. The rules list the rewards up to the current level, and claimed levels are filtered
 * out. The rules then combine the remaining ones into loot from the stored seed, and the claimed
 * levels and the new seed are saved for the next claim.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ClaimOrtellPathReward : MetaHandler<ClaimOrtellPathRewardRequest>
{
    protected override IMessage? Handle(MetaCall call, ClaimOrtellPathRewardRequest request)
    {
        var history = call.Player.OrtellPathRewardHistory;
        var reached = new { startLevel = 0, endLevel = Profiles.RoadmapLevel(call.Rules, call.Player) };
        var rewards = call.Rules.Call<Dictionary<int, Reward>>("getOrtellPathVisualRewardsForLvlRange", reached);
        // With rewards at levels 2, 4 and 6 and level 2 claimed, this leaves 4 and 6.
        int[] levels = [.. rewards.Keys.Where(level => !Claims.Has(history.Rewards, level))];
        if (!request.All)
        {
            MetaError.Unless(request.HasSingleReward, RequestErrorCode.OrtellPathBadRequest);
            // Checked before the claim history, so that a level out of reach and a level already
            // claimed give different errors.
            MetaError.Unless(
                rewards.ContainsKey(request.SingleReward),
                RequestErrorCode.OrtellPathRewardIsNotAccessible
            );
            MetaError.Unless(levels.Contains(request.SingleReward), RequestErrorCode.OrtellPathBadReward);
            levels = [request.SingleReward];
        }
        var reward = call.Rules.Call<CombinedReward>(
            "getOrtellPathCombinedRewards",
            new
            {
                playerProgress = call.Progress,
                seed = history.Seed,
                levels,
            }
        );
        Orders.AddLoot(call, reward.Loot);
        history.Rewards = Claims.With(history.Rewards, levels);
        history.Seed = reward.Seed;
        return null;
    }
}
