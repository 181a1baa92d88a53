using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Returns the player at the start of a session. Offline requests are replayed first, and only then a new day
/// may begin.</summary>
sealed class GetPlayer : MetaHandler<GetPlayerRequest>
{
    protected override IMessage Handle(MetaCall call, GetPlayerRequest request)
    {
        // The batch contains the client's whole queue, so a request that is missing from it will never arrive.
        if (!OfflineReplay.Run(call, request.OfflineRequestBatch))
            throw OfflineReplay.GiveUp(call, "an offline request is missing");
        return Profiles.Welcome(call);
    }
}
