using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CreateCheaterPlayer : CheatHandler<CreateCheaterPlayerRequest>
{
    protected override IMessage Handle(MetaCall call, CreateCheaterPlayerRequest request)
    {
        if (call.Session.PlayerId == null)
        {
            NewPlayers.Create(call, request.CreateRequest?.DisplayName ?? "");
            if (request.PlayerPreset is { } preset)
                NewPlayers.ApplyPreset(call, preset);
        }
        return Profiles.Welcome(call);
    }
}
