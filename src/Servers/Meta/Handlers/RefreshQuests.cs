/*
 * Returns the player's quest data, and stores a new empty one first if there is none.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class RefreshQuests : StateHandler<Empty>
{
    protected override IMessage Handle(MetaCall call, Empty request) => call.Player.QuestData ??= new QuestData();
}
