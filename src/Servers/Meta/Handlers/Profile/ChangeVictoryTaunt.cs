/*
 * Stores what Wardrobe.PutOn returns for the requested taunt id as the player's victory taunt,
 * with InvalidTaunt as the error code for that check.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ChangeVictoryTaunt : MetaHandler<Int32Value>
{
    protected override IMessage? Handle(MetaCall call, Int32Value request)
    {
        call.Player.PlayerCustomization.VictoryTaunt = Wardrobe.PutOn(
            call,
            CustomizationType.Taunt,
            request.Value,
            RequestErrorCode.InvalidTaunt
        );
        return null;
    }
}
