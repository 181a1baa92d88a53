using Google.Protobuf;

namespace Pexa.Servers.Handlers;

sealed class CheatPlatform : CheatHandler<pexaDTO.CheatPlatform>
{
    protected override IMessage Handle(MetaCall call, pexaDTO.CheatPlatform request)
    {
        call.Notes.Platform = request.PlatformName;
        return call.Player;
    }
}
