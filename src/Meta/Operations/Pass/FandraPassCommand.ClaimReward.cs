/*
 * Claims pass rewards in one of three ways: everything unclaimed up to the player's level, one
 * level of one track, or the next reward after the last level. The constructors fix which way a
 * command uses, and the handler's methods branch on that. The loot is computed through
 * FandraPassQuery and given through AccountCommand.GiveLoot, and then the claim and the new seed
 * are recorded in the season.
 */
using Pexa.Meta.Models;
using Track = Pexa.Meta.Operations.FandraPassQuery.GetAllUnclaimedRewardIds.UnclaimedRewardType;

namespace Pexa.Meta.Operations;

public static partial class FandraPassCommand
{
    /// <summary>Claims rewards of the pass. The server only gets the claim, and computes the same loot and the same
    /// next seed itself. For a single level, the caller has to check that it is reached and that the player has the
    /// paid pass, if it is needed.</summary>
    public sealed record ClaimReward : IQueuedCommand
    {
        /// <summary>
        /// Claiming everything wins if both flags are set: (true, true) gives ClaimAll alone,
        /// (false, true) gives ClaimInfiniteReward alone, and (false, false) throws. SingleReward
        /// stays null, which the handler relies on to tell these claims from one for a single
        /// level.
        /// </summary>
        public ClaimReward(bool claimAll, bool claimInfiniteReward)
        {
            if (!claimAll && !claimInfiniteReward)
                throw new ArgumentException("Unhandled arguments");
            ClaimAll = claimAll;
            ClaimInfiniteReward = !claimAll;
        }

        /// <summary>
        /// Both flags stay false here, so a command has exactly one of its three properties set.
        /// </summary>
        public ClaimReward(int level, bool paid) => SingleReward = new() { Level = level, Paid = paid };

        public bool ClaimAll { get; }
        public bool ClaimInfiniteReward { get; }
        public pexaDTO.FandraPassRewardLevel? SingleReward { get; }

        public sealed class Handler(
            INetworkConnectionRequestState requests,
            PlayerState playerState,
            IOfflineModificationCommitter committer,
            IMediator mediator
        ) : OfflineQueuedCommandHandler<ClaimReward>(requests, playerState, committer)
        {
            protected override ValidationResult Validate(ClaimReward request, Player state)
            {
                if (
                    request.ClaimInfiniteReward
                    && !mediator.Dispatch(new FandraPassQuery.IsFandraPassInfiniteRewardLimitAvailable())
                )
                    return ValidationResult.Invalid("The endless reward has reached the limit");
                // Claiming everything is valid even if nothing is left, and then ClaimLevels gets
                // two empty arrays.
                if (request.SingleReward is not { } reward)
                    return ValidationResult.Valid;
                // Levels count from 0, and each unit of CommonRewardsLength allows 8 of them. With
                // a length of 4, levels 0 to 31 pass and 32 is refused.
                if (reward.Level < 0 || reward.Level >= 8 * state.FandraPassSeason.CommonRewardsLength)
                    return ValidationResult.Invalid($"There is no level {reward.Level}.");
                return Require.That(
                    !state.IsFandraPassRewardClaimed(reward.Level, reward.Paid),
                    $"Reward with id {reward.Level}_{reward.Paid} already claimed."
                );
            }

            /// <summary>
            /// For a claim of everything, both Unclaimed calls finish before ClaimLevels starts, so
            /// the levels are settled before any of them is marked as claimed. Without the paid
            /// pass, the paid array is empty.
            /// </summary>
            protected override void HandleResponse(ClaimReward request, Player newState)
            {
                if (request.ClaimInfiniteReward)
                    ClaimInfiniteReward(newState);
                else if (request.SingleReward is not { } reward)
                    ClaimLevels(newState, Unclaimed(Track.Free), Unclaimed(Track.Paid));
                else if (reward.Paid)
                    ClaimLevels(newState, [], [reward.Level]);
                else
                    ClaimLevels(newState, [reward.Level], []);
            }

            protected override MSP.Request? GetOfflineRequest(ClaimReward request, Player state, out IMessage? message)
            {
                // Infinite is the number of the reward being claimed, one more than the count in
                // this state: with 2 claimed, 3 is sent.
                var claim = new pexaDTO.FandraPassClaimRewardRequest { SeasonId = state.FandraPassSeason.Id };
                if (request.ClaimAll)
                    claim.All = true;
                else if (request.ClaimInfiniteReward)
                    claim.Infinite = state.FandraPassSeason.InfiniteRewards + 1;
                else
                    claim.Single = request.SingleReward;
                message = claim;
                return MSP.Request.FANDRA_PASS_CLAIM_REWARD;
            }

            /// <summary>
            /// The query is lazy and reads the state during enumeration, so copying it into an
            /// array fixes the result at once.
            /// </summary>
            int[] Unclaimed(Track track) => [.. mediator.Dispatch(new FandraPassQuery.GetAllUnclaimedRewardIds(track))];

            void ClaimLevels(Player player, int[] free, int[] paid)
            {
                var rewards = mediator.Dispatch(new FandraPassQuery.GetFandraPassCombinedRewards(free, paid));
                mediator.Dispatch(
                    new AccountCommand.GiveLoot(
                        player,
                        rewards.loot,
                        LootStorageType.Queue,
                        AssetsChangeReason.FandraPassReward
                    )
                );
                player.ClaimFandraPassRewards(free, paid);
                player.FandraPassSeason.MutateSeed(rewards.seed);
            }

            void ClaimInfiniteReward(Player player)
            {
                var reward = mediator.Dispatch(new FandraPassQuery.GetFandraPassInfiniteReward());
                // This throws before loot is given and before the counters rise, so a reward that
                // isn't reached leaves both as they were.
                var loot = reward.Loot ?? throw new InvalidOperationException("The endless reward is not reached yet");
                mediator.Dispatch(
                    new AccountCommand.GiveLoot(
                        player,
                        loot,
                        LootStorageType.Queue,
                        AssetsChangeReason.FandraPassInfiniteReward
                    )
                );
                // InfiniteRewards feeds the next reward query and the number in the next claim,
                // while InfiniteRewardsPerPeriod is compared with the daily limit, so both have to
                // rise with each claim.
                var season = player.FandraPassSeason;
                season.InfiniteRewards++;
                season.InfiniteRewardsPerPeriod++;
                season.Seed = reward.Seed;
            }
        }
    }
}
