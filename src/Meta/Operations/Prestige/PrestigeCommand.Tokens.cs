/*
 * Handles the prestige token bar, which collects points and turns them into tokens up to a daily
 * limit. ClaimPrestigeTokenPoints checks and edits the player state itself and supplies a matching
 * request, while RefreshPrestigeBarLimit asks the server and copies its answer through
 * FillTokenBar. Both work on the points and the claim counter in PlayerProgress. The cost, the
 * limit and the reward come from PrestigeQuery.
 */
using Empty = Google.Protobuf.WellKnownTypes.Empty;

namespace Pexa.Meta.Operations;

public static partial class PrestigeCommand
{
    /// <summary>Exchanges the points of a full bar for a token.</summary>
    public sealed record ClaimPrestigeTokenPoints : IQueuedCommand
    {
        public sealed class Handler(
            INetworkConnectionRequestState requests,
            PlayerState playerState,
            IOfflineModificationCommitter committer,
            IMediator mediator
        ) : OfflineQueuedCommandHandler<ClaimPrestigeTokenPoints>(requests, playerState, committer)
        {
            protected override ValidationResult Validate(ClaimPrestigeTokenPoints request, Player state)
            {
                var progress = state.PlayerProgress;
                var cost = mediator.Dispatch(new PrestigeQuery.GetTokenCostForPoints());
                // Having exactly the cost is enough. With a cost of 100, 100 points pass and 99
                // are refused.
                if (progress.PrestigeTokenPoints < cost)
                    return ValidationResult.Invalid(
                        $"Not enough token points. {progress.PrestigeTokenPoints} < {cost}"
                    );
                var limit = mediator.Dispatch(new PrestigeQuery.GetDailyTokenLimit());
                // The counter holds the claims made so far, so the comparison is strict. With a
                // limit of 3, a counter of 2 allows the third claim, and a counter of 3 refuses
                // the next one.
                return Require.That(
                    progress.PrestigeTokensClaimed < limit,
                    "Maximum of tokens per day has been collected"
                );
            }

            protected override void HandleResponse(ClaimPrestigeTokenPoints request, Player newState)
            {
                newState.AddCurrency(mediator.Dispatch(new PrestigeQuery.GetRewardForTokenPoints()).Currencies);
                // Subtracts the cost instead of clearing the bar, so surplus points count towards
                // the next token. With a cost of 100, 130 points leave 30. Validate has checked
                // the same cost, which keeps the result from going below zero.
                newState.PlayerProgress.PrestigeTokenPoints -= mediator.Dispatch(
                    new PrestigeQuery.GetTokenCostForPoints()
                );
                // Validate compares this counter with the daily limit, so each claim must raise it
                // by one.
                newState.PlayerProgress.PrestigeTokensClaimed++;
            }

            protected override MSP.Request GetOfflineRequest(
                ClaimPrestigeTokenPoints request,
                Player state,
                out IMessage message
            )
            {
                // The exchange has no parameters: one request stands for one token, and the
                // amounts aren't sent.
                message = new Empty();
                return MSP.Request.EXCHANGE_TOKEN_POINTS;
            }
        }
    }

    /// <summary>Loads the number of tokens that were claimed on the new day. Only the server resets it.</summary>
    public sealed record RefreshPrestigeBarLimit : IQueuedCommand
    {
        public sealed class Handler(
            IARPCExecutor executor,
            IARPCErrorHandler errorHandler,
            IMediator mediator,
            PlayerState playerState
        ) : OnlineCommandHandler<RefreshPrestigeBarLimit, pexaDTO.PlayerProgress>(executor, errorHandler)
        {
            protected override MSP.Request Request => MSP.Request.REFRESH_PRESTIGE_BAR;

            protected override ValidationResult Validate(RefreshPrestigeBarLimit command) =>
                Require.That(
                    mediator.Dispatch(new PrestigeQuery.IsPrestigeFeatureUnlocked()),
                    "Prestige is not available"
                );

            protected override IMessage GetRequestArgs(RefreshPrestigeBarLimit command) => new Empty();

            /// <summary>
            /// The response is a whole PlayerProgress, but FillTokenBar takes just the token fields
            /// from it, so other progress in the local state stays as it is.
            /// </summary>
            protected override void HandleResponse(pexaDTO.PlayerProgress response, RefreshPrestigeBarLimit command) =>
                playerState.Change(player => FillTokenBar(player.PlayerProgress, response));
        }
    }

    /// <summary>
    /// Overwrites the local token values with those of the server. The next refresh time, the
    /// points and the claim counter belong together, so a new field of the bar needs copying here
    /// too.
    /// </summary>
    internal static void FillTokenBar(PlayerProgress progress, pexaDTO.PlayerProgress dto)
    {
        // The existing timestamp object is handed over to be filled and isn't replaced here.
        PlayerConverter.FillTimestamp(
            progress.PrestigeTokenClaimedNextRefreshTime,
            dto.PrestigeTokenClaimedNextRefreshTime
        );
        progress.PrestigeTokenPoints = dto.PrestigeTokenPoints;
        progress.PrestigeTokensClaimed = dto.PrestigeTokensClaimed;
    }
}
