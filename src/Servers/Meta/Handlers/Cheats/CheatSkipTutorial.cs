using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

sealed class CheatSkipTutorial : CheatHandler<Empty>
{
    protected override IMessage Handle(MetaCall call, Empty request)
    {
        NewPlayers.SkipTutorial(call);
        return call.Player;
    }
}
