using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ChangeName : MetaHandler<ChangeNameRequest>
{
    protected override IMessage? Handle(MetaCall call, ChangeNameRequest request)
    {
        NewPlayers.CheckName(call, request.NewName);
        var price = new Price();
        if (call.Rules.Find<Currency>("getNicknameChangePrice") is { } fee)
            price[fee.Type] = fee.Amount;
        Wallet.Pay(call.Player, price, request.Price);
        call.Player.DisplayName = request.NewName;
        call.Player.Counters.NicknameChangeCounter++;
        return null;
    }
}
