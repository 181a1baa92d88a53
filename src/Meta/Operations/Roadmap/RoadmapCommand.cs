/*
 * Claims roadmap rewards offline: the player's state changes locally, and a matching request is
 * built for the server. Validate refuses a single level that is out of range or already claimed.
 * Handle then settles which levels are claimed, queues their loot and records them, and
 * GetOfflineRequest describes the same claim. The last two share _claimsAll, so Handle has to run
 * before GetOfflineRequest.
 */
using Pexa.Meta.Models;

namespace Pexa.Meta.Operations;

public static class RoadmapCommand
{
    public sealed record ClaimRoadmapReward : ICommand
    {
        /// <summary>Claims all rewards that are reached.</summary>
        public ClaimRoadmapReward() => AllUnclaimed = true;

        /// <summary>Claims the reward of one level. If it contains cards of a locked hero, all rewards are claimed,
        /// because the cards would be lost otherwise.</summary>
        public ClaimRoadmapReward(int rewardId) => RewardId = rewardId;

        public int RewardId { get; }
        public bool AllUnclaimed { get; }
    }

    public sealed class Handler(IOfflineModificationCommitter committer, PlayerState playerState, IMediator mediator)
        : OfflineCommandHandler<ClaimRoadmapReward>(committer, playerState)
    {
        /// <summary>
        /// Set by Handle and read by GetOfflineRequest. The request alone is not enough there,
        /// because a claim for one level can widen to all levels.
        /// </summary>
        bool _claimsAll;

        protected override bool Validate(ClaimRoadmapReward request, Player state)
        {
            if (request.AllUnclaimed)
                return true;
            // Each unit of RewardsLength covers eight levels: with a length of 2, levels 0 to 15
            // pass and 16 is refused. The range is tested first, so the claim history is only
            // asked about levels it covers.
            if (request.RewardId < 0 || request.RewardId >= 8 * state.OrtellPathRewardHistory.RewardsLength)
                Log.Error($"The roadmap has no reward at level {request.RewardId}.");
            else if (state.IsRoadmapRewardClaimed(request.RewardId))
                Log.Error($"Reward with id {request.RewardId} already claimed.");
            else
                return true;
            return false;
        }

        protected override void Handle(ClaimRoadmapReward request, Player newState)
        {
            // For AllUnclaimed, RewardId still has its default of 0, so the short circuit keeps
            // level 0 from being looked up by mistake.
            _claimsAll = request.AllUnclaimed || IsCardOfLockedHero(request.RewardId);
            // The spread runs the lazy query now and fixes the levels before any of them is marked
            // as claimed.
            int[] levels = _claimsAll
                ? [.. mediator.Dispatch(new RoadmapQuery.GetUnclaimedRewardIndexes())]
                : [request.RewardId];
            var rewards = mediator.Dispatch(new RoadmapQuery.GetRoadmapCombinedRewards(levels));
            mediator.Dispatch(
                new AccountCommand.GiveLoot(
                    newState,
                    rewards.loot,
                    LootStorageType.Queue,
                    AssetsChangeReason.StyleRoadmapReward
                )
            );
            newState.ClaimRoadmapReward(levels);
            // The loot was computed with the Seed of this history, so the returned seed is applied
            // only afterwards.
            newState.OrtellPathRewardHistory.MutateSeed(rewards.seed);
        }

        protected override MSP.Request GetOfflineRequest(ClaimRoadmapReward request, Player state, out IMessage message)
        {
            message = _claimsAll
                ? new pexaDTO.ClaimOrtellPathRewardRequest { All = true }
                : new pexaDTO.ClaimOrtellPathRewardRequest { SingleReward = request.RewardId };
            return MSP.Request.CLAIM_ORTELL_PATH_REWARD;
        }

        bool IsCardOfLockedHero(int level)
        {
            var card = mediator.Dispatch(new RoadmapQuery.GetRoadmapRewardDataByLevel(level))?.HeroCard;
            if (card == null || mediator.Dispatch(new HeroQuery.IsHeroUnlocked(card.HeroId)))
                return false;
            Log.Warning($"[Roadmap] hero {card.HeroId} is locked. Claim all roadmap rewards");
            return true;
        }
    }
}
