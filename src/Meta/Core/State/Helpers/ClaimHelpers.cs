/*
 * Marks rewards as claimed and looks up whether they are, for free offers, the pass, the roadmap
 * and the story. The claim and lookup methods pick a bit set within the player's state and pass
 * the index, or a sequence of indexes, on to it. The state is changed in place; nothing here
 * clears a bit or hands out the reward itself, so that is up to the caller.
 */
using Kestro.Records;

namespace Pexa.Meta.State;

// These classes store one bit for each reward. An index outside of the set is refused with an error in the log, and
// counts as not claimed.

public static class PlayerFreeOffersHelper
{
    public static void ClaimFreeOffer(this Player player, int index) => player.FreeOffers.ClaimedList.Set(index);

    public static void ClaimFreeOffer(this Player player, IEnumerable<int> indexes) =>
        player.FreeOffers.ClaimedList.Set(indexes);

    public static bool IsFreeOfferClaimed(this Player player, int index) => player.FreeOffers.ClaimedList.IsSet(index);
}

public static class PlayerFandraPassHelper
{
    /// <summary>Whether a season is running.</summary>
    public static bool IsAvailable(this FandraPassPlayerSeason fandraPass) => fandraPass.Id > 0;

    public static void ClaimFandraPassFreeReward(this Player player, int index) =>
        Track(player, paid: false).Set(index);

    public static void ClaimFandraPassPaidReward(this Player player, int index) => Track(player, paid: true).Set(index);

    public static void ClaimFandraPassRewards(
        this Player player,
        IEnumerable<int> freeRewards,
        IEnumerable<int> paidRewards
    )
    {
        // The two tracks are numbered separately: index 3 in both sequences sets one bit in each
        // of two sets.
        Track(player, paid: false).Set(freeRewards);
        Track(player, paid: true).Set(paidRewards);
    }

    public static bool IsFandraPassRewardClaimed(this Player player, int index, bool paid) =>
        Track(player, paid).IsSet(index);

    /// <summary>
    /// Claiming and looking up both choose their set here, so a reward is looked up in the same set
    /// in which it was marked.
    /// </summary>
    static ScalarList<byte> Track(Player player, bool paid) =>
        paid ? player.FandraPassSeason.PaidRewardsList : player.FandraPassSeason.CommonRewardsList;
}

public static class PlayerRoadmapRewardHelper
{
    public static void ClaimRoadmapReward(this Player player, int index) =>
        player.OrtellPathRewardHistory.RewardsList.Set(index);

    public static void ClaimRoadmapReward(this Player player, IEnumerable<int> indexes) =>
        player.OrtellPathRewardHistory.RewardsList.Set(indexes);

    /// <summary>
    /// Has to read the same list that both claim overloads write, or claimed rewards would look
    /// unclaimed.
    /// </summary>
    public static bool IsRoadmapRewardClaimed(this Player player, int index) =>
        player.OrtellPathRewardHistory.RewardsList.IsSet(index);
}

public static class PlayerStoryRewardHelper
{
    public static void ClaimStoryReward(this Player player, int index) =>
        player.PlayerProgress.Story.RewardsList.Set(index);

    public static bool IsStoryRewardClaimed(this Player player, int index) =>
        player.PlayerProgress.Story.RewardsList.IsSet(index);
}
