/*
 * Sells an amount of one currency at the price that the rules quote, and adds the bought
 * currencies straight to the wallet without an order.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ExchangeCurrency : MetaHandler<CurrencyExchangeRequest>
{
    sealed record Quote(Price Price, Loot Loot);

    protected override IMessage? Handle(MetaCall call, CurrencyExchangeRequest request)
    {
        // The pattern accepts exactly one entry, so an empty list or two currencies are refused,
        // as is an amount of zero.
        if (request.NeededCurrency is not [{ Amount: > 0 and <= int.MaxValue } needed])
            throw new MetaError(RequestErrorCode.InvalidPriceRequested);
        var quote = call.Rules.Call<Quote>(
            "additionalCurrencyPurchase",
            new { NeededCurrency = new Price { [needed.Type] = needed.Amount } }
        );
        // An empty quote would hand out the currency for nothing.
        MetaError.Unless(quote.Price.Count > 0, RequestErrorCode.InvalidPriceRequested);
        Wallet.Pay(call.Player, quote.Price, request.Price);
        Wallet.Add(call.Player, quote.Loot.Currencies);
        return null;
    }
}
