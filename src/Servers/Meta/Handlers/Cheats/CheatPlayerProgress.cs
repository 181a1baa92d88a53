using Google.Protobuf;

namespace Pexa.Servers.Handlers;

sealed class CheatPlayerProgress : CheatHandler<pexaDTO.CheatPlayerProgress>
{
    protected override IMessage Handle(MetaCall call, pexaDTO.CheatPlayerProgress request)
    {
        var progress = call.Player.PlayerProgress;
        progress.StylePoints = Math.Max(0, checked(progress.StylePoints + (request.EarnStylePoints ?? 0)));
        return progress;
    }
}
