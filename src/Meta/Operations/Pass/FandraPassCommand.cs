/*
 * Changes the player's pass season by buying the paid pass, buying levels, or loading the season
 * from the server. The two purchases are checked against the local state, applied in
 * HandleResponse and described to the server by GetOfflineRequest, with level prices, the last
 * level and point totals coming from FandraPassQuery. A purchase that raises Level adjusts Points
 * with it, so that the two stay in step. The refresh works the other way round: it sends an empty
 * request and writes the season from the response into the state.
 */
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Meta.Operations;

public static partial class FandraPassCommand
{
    /// <param name="Plus">Whether the player also gets extra levels, up to the last level of the track.</param>
    public sealed record BuyFandraPassCommand(bool Plus) : IQueuedCommand
    {
        public sealed class Handler(
            INetworkConnectionRequestState requests,
            PlayerState playerState,
            IOfflineModificationCommitter committer,
            IMediator mediator
        ) : OfflineQueuedCommandHandler<BuyFandraPassCommand>(requests, playerState, committer)
        {
            /// <summary>
            /// Paid doesn't tell the two variants apart, so a player who bought the pass without
            /// Plus can't buy it with Plus afterwards.
            /// </summary>
            protected override ValidationResult Validate(BuyFandraPassCommand request, Player state) =>
                Require.That(!state.FandraPassSeason.Paid, "Fandra pass already paid");

            protected override void HandleResponse(BuyFandraPassCommand request, Player newState)
            {
                var season = newState.FandraPassSeason;
                season.Paid = true;
                if (!request.Plus)
                    return;
                var extraLevels = mediator.Dispatch(new FandraPassQuery.GetFandraPassPlusExtraLevels());
                // With 10 extra levels and a last level of 50, a player at level 5 gets to 15, and
                // one at level 45 gets to 50, not 55. The points below are looked up for the
                // raised level, so this has to come first.
                season.Level = Math.Min(
                    season.Level + extraLevels,
                    mediator.Dispatch(new FandraPassQuery.GetFandraPassMaxLevel())
                );

                // Points beyond the last level are kept, because they count towards the rewards after it.
                season.Points = Math.Max(
                    season.Points,
                    mediator.Dispatch(new FandraPassQuery.GetFandraPassLevelUpCost())[season.Level]
                );
            }

            protected override MSP.Request? GetOfflineRequest(
                BuyFandraPassCommand request,
                Player state,
                out IMessage? message
            )
            {
                message = new pexaDTO.FandraPassBuyRequest { Plus = request.Plus };
                return MSP.Request.FANDRA_PASS_BUY;
            }
        }
    }

    /// <summary>Buys all levels up to this one. Points that the player already has towards the next level are
    /// kept.</summary>
    public sealed record FandraPassLevelUpCommand(int Level) : IQueuedCommand
    {
        public sealed class Handler(
            INetworkConnectionRequestState requests,
            PlayerState playerState,
            IOfflineModificationCommitter committer,
            IMediator mediator
        ) : OfflineQueuedCommandHandler<FandraPassLevelUpCommand>(requests, playerState, committer)
        {
            protected override ValidationResult Validate(FandraPassLevelUpCommand request, Player state)
            {
                // Refusing the current level and those below it also keeps the number of levels in
                // the price query at 1 or more.
                if (request.Level <= state.FandraPassSeason.Level)
                    return ValidationResult.Invalid($"Level {request.Level} is reached already");
                return Require.That(state.IsEnoughCurrency(PriceOf(request)), "Not enough currency");
            }

            protected override void HandleResponse(FandraPassLevelUpCommand request, Player newState)
            {
                var season = newState.FandraPassSeason;
                // The table holds totals, so the difference between two levels is what the bought
                // levels are worth. If level 2 needs 200 points and level 5 needs 500, a player at
                // level 2 with 230 points ends at 530 and keeps the 30 extra. A current level that
                // isn't in the table counts as 0 points.
                var pointsAt = mediator.Dispatch(new FandraPassQuery.GetFandraPassLevelUpCost());
                newState.SpendCurrency(PriceOf(request));
                season.Points += pointsAt[request.Level] - pointsAt.GetValueOrDefault(season.Level);
                // The level changes last, because the sum above needs the old one.
                season.Level = request.Level;
            }

            protected override MSP.Request? GetOfflineRequest(
                FandraPassLevelUpCommand request,
                Player state,
                out IMessage? message
            )
            {
                message = new pexaDTO.FandraPassLevelUpRequest
                {
                    NewLevel = request.Level,
                    Price = { PriceOf(request) },
                };
                return MSP.Request.FANDRA_PASS_LEVEL_UP;
            }

            /// <summary>
            /// The cost depends on the player's current level as well as on the target, so the same
            /// command can have another price once the level has changed.
            /// </summary>
            IReadOnlyList<pexaDTO.Currency> PriceOf(FandraPassLevelUpCommand request) =>
                mediator.Dispatch(new FandraPassQuery.GetFandraPassLevelsCost(request.Level));
        }
    }

    /// <summary>Loads the season of a new day. Rewards of the old season that weren't claimed arrive as an
    /// order.</summary>
    public sealed record UpdateFandraPass : IQueuedCommand
    {
        /// <summary>
        /// Unlike the two purchases, this handler takes the new values from the server's response,
        /// so it can't change the season without one.
        /// </summary>
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errors, PlayerState state)
            : OnlineCommandHandler<UpdateFandraPass, pexaDTO.FandraPassRefreshResponse>(executor, errors)
        {
            protected override MSP.Request Request => MSP.Request.GET_FANDRA_PASS;

            protected override ValidationResult Validate(UpdateFandraPass command) => ValidationResult.Valid;

            protected override IMessage GetRequestArgs(UpdateFandraPass command) => new Empty();

            protected override void HandleResponse(pexaDTO.FandraPassRefreshResponse response, UpdateFandraPass command)
            {
                // One change covers both the new season and the orders for old rewards. The season
                // object is filled in place and not replaced.
                state.Change(player =>
                {
                    PlayerConverter.FillFandraPassPlayerSeason(player.FandraPassSeason, response.CurrentSeason);
                    player.AddNotRegularlyOrders(response.OrdersAppeared);
                });
                Log.Info(
                    $"[FandraPass] Fandra pass season updated! CurrentTime: {DateTime.Now}; SeasonID : {state.State.FandraPassSeason.Id}"
                );
            }
        }
    }
}
