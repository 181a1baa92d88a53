using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Returns the player at the start of a session. Offline requests are replayed first, and only then a new day
/// may begin.</summary>
sealed class GetPlayer : MetaHandler<GetPlayerRequest>
{
    protected override IMessage Handle(MetaCall call, GetPlayerRequest request)
    {
        if (request.OfflineRequestBatch is { } waiting)
            OfflineReplay.RunAll(call, waiting);
        Heroes.GivePaidLevels(call);
        return Profiles.Welcome(call);
    }
}
