/*
 * Exchanges one currency for another as an offline command. Validate, Handle and GetOfflineRequest
 * all read the same precomputed result, so the price that is checked is also the one that is spent
 * and sent, and the rules aren't asked again.
 */
using Pexa.Meta.Models.Currency;

namespace Pexa.Meta.Operations;

public static class CurrencyCommand
{
    /// <summary>Buys currency for the price that the rules have computed. It does nothing if the player would get no
    /// currency, or can't pay.</summary>
    public sealed record ExchangeCurrency(AdditionalCurrencyPurchaseResult Data) : ICommand
    {
        public sealed class Handler(IOfflineModificationCommitter committer, PlayerState playerState)
            : OfflineCommandHandler<ExchangeCurrency>(committer, playerState)
        {
            /// <summary>
            /// The check of the loot also matters to GetOfflineRequest, which reads Currencies[0]
            /// and would throw on an empty list. The check of the price has to come before Handle,
            /// which spends it without testing the balance itself.
            /// </summary>
            protected override bool Validate(ExchangeCurrency request, Player state) =>
                request.Data.Loot.IsHaveCurrency() && state.IsEnoughCurrency(request.Data.Currency);

            protected override void Handle(ExchangeCurrency request, Player newState)
            {
                newState.SpendCurrency(request.Data.Currency);
                newState.AddCurrency(request.Data.Loot.Currencies);
            }

            protected override MSP.Request GetOfflineRequest(
                ExchangeCurrency request,
                Player state,
                out IMessage message
            )
            {
                message = new pexaDTO.CurrencyExchangeRequest
                {
                    Price = { request.Data.Currency },
                    NeededCurrency = { request.Data.Loot.Currencies[0] },
                };
                return MSP.Request.EXCHANGE_CURRENCY;
            }
        }
    }
}
