/*
 * Clears the player's defeat taunt by storing Wardrobe.NoTaunt, so repeating the request changes
 * nothing more.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

sealed class RemoveDefeatTaunt : MetaHandler<Empty>
{
    protected override IMessage? Handle(MetaCall call, Empty request)
    {
        call.Player.PlayerCustomization.DefeatTaunt = Wardrobe.NoTaunt;
        return null;
    }
}
