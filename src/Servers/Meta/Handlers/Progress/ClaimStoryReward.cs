/*
 * Pays the reward of one story chapter, once. The rules compute the loot from the story's own
 * seed, which is then replaced along with the list of claimed chapters.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ClaimStoryReward : MetaHandler<ClaimStoryRewardRequest>
{
    protected override IMessage? Handle(MetaCall call, ClaimStoryRewardRequest request)
    {
        var story = call.Player.PlayerProgress.Story;
        var chapter = request.SingleReward;
        // The chapter must lie below the current level: at level 3, chapters 1 and 2 can be
        // claimed, but 3 can't.
        MetaError.Unless(chapter >= 1 && chapter < story.Level, RequestErrorCode.OrtellPathRewardIsNotAccessible);
        MetaError.Unless(!Claims.Has(story.Rewards, chapter), RequestErrorCode.OrtellPathBadReward);
        var reward = call.Rules.Call<CombinedReward>(
            "getStoryChapterReward",
            new
            {
                playerProgress = call.Progress,
                seed = story.Seed,
                levels = new[] { chapter },
            }
        );
        Orders.AddLoot(call, reward.Loot);
        story.Seed = reward.Seed;
        story.Rewards = Claims.With(story.Rewards, chapter);
        return null;
    }
}
