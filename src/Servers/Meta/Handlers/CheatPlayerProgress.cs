/*
 * Adds style points to the player's progress, which is created if it is missing. A request without
 * points adds 0.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CheatPlayerProgress : StateHandler<pexaDTO.CheatPlayerProgress>
{
    protected override IMessage Handle(MetaCall call, pexaDTO.CheatPlayerProgress request)
    {
        var progress = call.Player.PlayerProgress ??= new PlayerProgress();
        progress.StylePoints += request.EarnStylePoints ?? 0;
        return progress;
    }
}
