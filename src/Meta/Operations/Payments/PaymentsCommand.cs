/*
 * Holds the requests that a payment sends to the server, and the change that it makes to the
 * player. For a store purchase, PaymentManager dispatches MakePurchase, whose handler sends the
 * data and answers through callbacks, and after a success CompleteInAppTransaction, whose handler
 * applies the response to the player. Keeping the two apart lets the manager close the purchase in
 * the store in between. GetUserInfo stands alone and only fetches data.
 */
using Google.Protobuf.WellKnownTypes;
using Kestro.Steam;
using Pexa.Meta.Models.Payments;
using Pexa.Meta.Platform.Payments;
using MakePurchaseResponse = pexaDTO.MakePurchaseResponse;
using RequestErrorCode = pexaDTO.RequestErrorCode;

namespace Pexa.Meta.Operations;

public static class PaymentsCommand
{
    /// <summary>Lets the server verify a purchase of the store. One of the two callbacks gets the result. The player's
    /// state isn't changed, and no error is shown.</summary>
    public sealed record MakePurchase(
        int InAppID,
        int? PromoID,
        ProductDataVerification ProductDataVerification,
        Action<MakePurchaseResponse>? Purchased,
        Action<VerificationFailedReason>? VerificationFailed
    ) : IQueuedCommand
    {
        public sealed class Handler(IProcessPayloadStrategy payload, IARPCExecutor executor, IARPCErrorHandler errors)
            : OnlineCommandHandler<MakePurchase, MakePurchaseResponse>(executor, errors)
        {
            protected override MSP.Request Request => MSP.Request.MAKE_PURCHASE;

            /// <summary>
            /// Nothing is checked before sending; the verdict is left to the server.
            /// </summary>
            protected override ValidationResult Validate(MakePurchase command) => ValidationResult.Valid;

            /// <summary>
            /// PromoId is null for a purchase without a linked offer. The payload strategy turns
            /// the verification data into the form that is sent.
            /// </summary>
            protected override IMessage GetRequestArgs(MakePurchase command) =>
                new pexaDTO.MakePurchaseRequest
                {
                    PurchaseId = command.InAppID,
                    PromoId = command.PromoID,
                    Data = payload.Execute(command.ProductDataVerification),
                };

            /// <summary>
            /// Passes the response on without touching the player; in PaymentManager,
            /// ConfirmPurchase takes over from here.
            /// </summary>
            protected override void HandleResponse(MakePurchaseResponse response, MakePurchase command) =>
                command.Purchased?.Invoke(response);

            protected override void ErrorHandle(IRPCResult result, MakePurchase command)
            {
                // These two codes are final: InvalidPurchase makes PaymentManager close the
                // purchase in the store. The early return keeps them from being logged as
                // unhandled.
                if (result.HandleErrors(RequestErrorCode.PurchaseIsNotValid, RequestErrorCode.PurchaseLootIsNotValid))
                {
                    command.VerificationFailed?.Invoke(VerificationFailedReason.InvalidPurchase);
                    return;
                }
                LogError(result);
                // Other failed requests are reported as a missing connection, whatever their code,
                // so PaymentManager leaves the purchase open and it can be verified later.
                if (!result.Success)
                    command.VerificationFailed?.Invoke(VerificationFailedReason.NetworkIsNotEstablished);
            }
        }
    }

    /// <summary>Applies a purchase that the server has verified to the player.</summary>
    /// <param name="RegularlyComplete">Whether the caller that has started the purchase is still waiting for it. In
    /// that case, the caller shows the orders.</param>
    public sealed record CompleteInAppTransaction(MakePurchaseResponse MakePurchaseResponse, bool RegularlyComplete)
        : ICommand
    {
        public sealed class Handler(PlayerState state, IRegularlyReceivedOrdersCollection regularOrders)
            : CommandHandler<CompleteInAppTransaction, Unit>
        {
            public override Unit Handle(CompleteInAppTransaction request)
            {
                var response = request.MakePurchaseResponse;
                // The changes go to a clone that is published once at the end, so observers don't
                // see the new orders without the changes that belong to them.
                var player = state.CloneStateForMutation();
                // Orders that a buyer waits for are added together with regularOrders. The others
                // take a separate path, since no caller is there to show them.
                if (request.RegularlyComplete)
                    player.AddOrders(response.Orders, regularOrders);
                else
                    player.AddNotRegularlyOrders(response.Orders);
                // Without this part, only the orders change. Missing PromoOffers leave the promos
                // of the shop alone, while the payment sum and the season are passed on whenever
                // the part is present.
                if (response.PurchaseDependent is { } changed)
                {
                    if (changed.PromoOffers != null)
                        PlayerConverter.FillPromoOffers(player.Shop.Promos, changed.PromoOffers);
                    player.Purchases.MutatePaymentsSum(changed.PaymentsSum);
                    PlayerConverter.FillFandraPassPlayerSeason(player.FandraPassSeason, changed.FandraPassSeason);
                }
                state.PublishState(player);
                return Unit.Default;
            }
        }
    }

    /// <summary>Returns the player's country and currency from the PC store.</summary>
    public sealed record GetUserInfo : IQueuedQuery<GetUserInfoResponse>
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errors)
            : OnlineQueryHandler<GetUserInfo, GetUserInfoResponse, GetUserInfoResponse>(executor, errors)
        {
            protected override MSP.Request Request => MSP.Request.STEAM_GET_USER_INFO;

            protected override ValidationResult Validate(GetUserInfo command) => ValidationResult.Valid;

            protected override IMessage GetRequestArgs(GetUserInfo command) => new Empty();

            /// <summary>
            /// The response is returned as it came, because the query's result has the same type.
            /// </summary>
            protected override GetUserInfoResponse HandleQueryResponse(
                GetUserInfoResponse response,
                GetUserInfo command
            ) => response;

            /// <summary>
            /// A failure is only logged here; unlike MakePurchase, this query has no callback that
            /// could report it.
            /// </summary>
            protected override void ErrorHandle(IRPCResult result, GetUserInfo command) => LogError(result);
        }
    }

    /// <summary>
    /// Code 0 writes nothing, so a request that fails without an error code leaves no trace from
    /// this method.
    /// </summary>
    static void LogError(IRPCResult result)
    {
        if (result.ErrorCode != 0)
            Log.Info($"Unhandled error code: {result.ErrorCode} - {result.ErrorCodeAsString}");
    }
}
