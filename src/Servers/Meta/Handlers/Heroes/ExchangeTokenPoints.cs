using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ExchangeTokenPoints : MetaHandler<Empty>
{
    protected override IMessage? Handle(MetaCall call, Empty request)
    {
        var progress = call.Player.PlayerProgress;
        var cost = call.Rules.Call<int>("getPrestigeTokenCost");
        MetaError.Unless(progress.PrestigeTokenPoints >= cost, quibDTO.RequestErrorCode.NotEnoughCurrency);
        MetaError.Unless(
            progress.PrestigeTokensClaimed < call.Rules.Call<int>("getDailyTokenLimit"),
            RequestErrorCode.InvalidPrestigeBarRefreshTime
        );
        Wallet.Add(call.Player, call.Rules.Call<Loot>("grabTokenForPoints").Currencies);
        progress.PrestigeTokenPoints -= cost;
        progress.PrestigeTokensClaimed++;
        return null;
    }
}
