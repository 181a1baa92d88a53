using Pexa.Meta.Models.Currency;

namespace Pexa.Meta.Operations;

public static class CurrencyCommand
{
    /// <summary>Takes a quote. One that buys nothing, or that the player cannot pay, does nothing.</summary>
    public sealed record ExchangeCurrency(AdditionalCurrencyPurchaseResult Data) : ICommand
    {
        public sealed class Handler(IOfflineModificationCommitter committer, PlayerState playerState)
            : OfflineCommandHandler<ExchangeCurrency>(committer, playerState)
        {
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
