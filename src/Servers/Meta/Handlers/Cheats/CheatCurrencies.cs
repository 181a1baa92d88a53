/*
 * Adds amounts to the wallet and answers with the balances. Negative amounts work too: 50 and -80
 * remove the currency.
 */
using Google.Protobuf;

namespace Pexa.Servers.Handlers;

sealed class CheatCurrencies : CheatHandler<pexaDTO.CheatCurrencies>
{
    protected override IMessage Handle(MetaCall call, pexaDTO.CheatCurrencies request)
    {
        Wallet.Add(call.Player, request.Currencies);
        return new pexaDTO.CheatCurrencies { Currencies = { call.Player.Currencies } };
    }
}
