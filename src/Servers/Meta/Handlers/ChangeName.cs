/*
 * Renames the player after payment and counts the change. A blank name is refused before Pay is
 * called, so it costs nothing.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ChangeName : MetaHandler<ChangeNameRequest>
{
    protected override IMessage? Handle(MetaCall call, ChangeNameRequest request)
    {
        if (string.IsNullOrWhiteSpace(request.NewName))
            throw new MetaError(RequestErrorCode.InvalidDisplayName);
        Purse.Pay(call.Player, request.Price);
        call.Player.DisplayName = request.NewName;
        // A player without counters starts from 0, so the first change gives 1.
        call.Player.Counters = new PlayerCounters
        {
            NicknameChangeCounter = (call.Player.Counters?.NicknameChangeCounter ?? 0) + 1,
        };
        return null;
    }
}
