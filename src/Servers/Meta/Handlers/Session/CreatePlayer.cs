using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Creates a player for the login. If the client asks again because the answer got lost, it gets the same
/// player.</summary>
sealed class CreatePlayer : MetaHandler<CreatePlayerRequest>
{
    protected override IMessage Handle(MetaCall call, CreatePlayerRequest request)
    {
        if (call.Session.PlayerId == null)
            NewPlayers.Create(call, request.DisplayName);
        return Profiles.Welcome(call);
    }
}
