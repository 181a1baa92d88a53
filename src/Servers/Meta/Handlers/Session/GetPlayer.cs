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

        // Within a session, the client's own question for the level may be on its way.
        if (!call.Session.HasPlayer)
            Heroes.GivePaidLevels(call);
        return Profiles.Welcome(call);
    }
}
