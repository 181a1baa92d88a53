/*
 * Claims a story chapter's reward on the client and prepares the matching request for the server.
 * The base handler is given a validation, a change of the player's state and a message. The change
 * gets the reward from StoryQuery, gives the loot, then stores the next seed and marks the chapter
 * as claimed.
 */
using Pexa.Meta.Models;

namespace Pexa.Meta.Operations;

public static class StoryCommand
{
    /// <summary>Claims the reward of a chapter. It isn't queued for the reward screens, because the story screen shows
    /// it.</summary>
    public sealed record ClaimStoryReward(int Index) : IQueuedCommand
    {
        public sealed class Handler(
            INetworkConnectionRequestState requests,
            PlayerState playerState,
            IOfflineModificationCommitter committer,
            IMediator mediator
        ) : OfflineQueuedCommandHandler<ClaimStoryReward>(requests, playerState, committer)
        {
            /// <summary>
            /// Stops a second claim of the same chapter, which would give the loot twice.
            /// </summary>
            protected override ValidationResult Validate(ClaimStoryReward request, Player state) =>
                Require.That(
                    !state.IsStoryRewardClaimed(request.Index),
                    $"Story reward {request.Index} already claimed."
                );

            protected override void HandleResponse(ClaimStoryReward request, Player newState)
            {
                // The query computes the reward from the story seed, so it has to run before the
                // seed is replaced below.
                var reward = mediator.Dispatch(new StoryQuery.GetStoryChapterReward(request.Index));
                mediator.Dispatch(
                    new AccountCommand.GiveLoot(
                        newState,
                        reward.loot,
                        LootStorageType.None,
                        AssetsChangeReason.QuestSeasonReward
                    )
                );
                // Stores the seed that came with the reward, so that the next claim doesn't roll
                // from the same one.
                newState.PlayerProgress.Story.MutateSeed(reward.seed);
                newState.ClaimStoryReward(request.Index);
            }

            protected override MSP.Request? GetOfflineRequest(
                ClaimStoryReward request,
                Player state,
                out IMessage? message
            )
            {
                // Only the chapter index is sent, not the loot that was computed here.
                message = new pexaDTO.ClaimStoryRewardRequest { SingleReward = request.Index };
                return MSP.Request.CLAIM_STORY_REWARD;
            }
        }
    }
}
