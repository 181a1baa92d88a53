/*
 * Empties one position of the player's customization wheel after checking that position.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

sealed class RemoveCustomizationWheel : MetaHandler<Int32Value>
{
    protected override IMessage? Handle(MetaCall call, Int32Value request)
    {
        Wardrobe.CheckWheelPosition(call, request.Value);
        // If the position is already empty, nothing is removed and the request still succeeds.
        call.Player.PlayerCustomization.Wheel.RemoveAll(slot => slot.Position == request.Value);
        return null;
    }
}
