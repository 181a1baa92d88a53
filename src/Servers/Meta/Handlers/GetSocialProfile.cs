using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class GetSocialProfile : MetaHandler<Int64Value>
{
    protected override IMessage Handle(MetaCall call, Int64Value request)
    {
        var player = call.Players.Load(request.Value) ?? throw new MetaError(quibDTO.RequestErrorCode.PlayerNotFound);
        var look = player.PlayerCustomization ?? new();
        return new SocialProfile
        {
            PlayerId = player.PlayerId,
            DisplayName = player.DisplayName,
            AvatarId = look.AvatarId,
            FrameId = look.FrameId,
            BackgroundId = look.BackgroundId,
            StylePoints = player.PlayerProgress?.StylePoints ?? 0,
            Statistic = new() { Matches = player.BattleData?.NumberOfGames ?? 0 },
        };
    }
}
