using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>What the player did while the server was away comes first, and only then the new day.</summary>
sealed class GetPlayer : MetaHandler<GetPlayerRequest>
{
    protected override IMessage Handle(MetaCall call, GetPlayerRequest request)
    {
        // This batch is the client's whole queue, so what is missing from it will never come.
        if (!OfflineReplay.Run(call, request.OfflineRequestBatch))
            throw OfflineReplay.GiveUp(call, "an offline request is missing");
        return Profiles.Welcome(call);
    }
}
