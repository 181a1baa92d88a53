using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CheatPlayerCounters : CheatHandler<PlayerCounters>
{
    protected override IMessage? Handle(MetaCall call, PlayerCounters request)
    {
        call.Player.Counters.NicknameChangeCounter = request.NicknameChangeCounter ?? 0;
        return null;
    }
}
