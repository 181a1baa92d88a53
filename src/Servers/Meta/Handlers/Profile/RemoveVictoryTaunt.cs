/*
 * Clears the player's victory taunt by storing Wardrobe.NoTaunt, so repeating the request changes
 * nothing more.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

sealed class RemoveVictoryTaunt : MetaHandler<Empty>
{
    protected override IMessage? Handle(MetaCall call, Empty request)
    {
        call.Player.PlayerCustomization.VictoryTaunt = Wardrobe.NoTaunt;
        return null;
    }
}
