/*
 * Adds an item to the player's wardrobe. The catalogue must have an item with both this type and
 * this id. An item that is already owned changes nothing.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CheatCustomization : CheatHandler<CheatCustomizationRequest>
{
    protected override IMessage Handle(MetaCall call, CheatCustomizationRequest request)
    {
        var isKnown = Wardrobe.Catalogue(call).Any(item => item.Kind == request.Type && item.Id == request.Id);
        MetaError.Unless(isKnown, RequestErrorCode.IncompatibleCustomization);
        Wardrobe.Add(call.Player, request.Type, request.Id);
        return call.Player;
    }
}
