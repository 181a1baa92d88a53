/*
 * Builds the social profile of the player whose id is requested, who need not be the caller, from
 * the stored player and their notes.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class GetSocialProfile : MetaHandler<Int64Value>
{
    protected override IMessage Handle(MetaCall call, Int64Value request)
    {
        // The player and the notes come as one pair, so a failed load ends in PlayerNotFound
        // before either is read.
        var (player, notes) =
            call.Players.Load(request.Value) ?? throw new MetaError(quibDTO.RequestErrorCode.PlayerNotFound);
        return new SocialProfile
        {
            PlayerId = player.PlayerId,
            DisplayName = player.DisplayName,
            AvatarId = player.PlayerCustomization.AvatarId,
            FrameId = player.PlayerCustomization.FrameId,
            BackgroundId = player.PlayerCustomization.BackgroundId,
            StylePoints = player.PlayerProgress.StylePoints,
            OrtellPathLevel = Profiles.RoadmapLevel(call.Rules, player),
            Statistic = notes.Statistics,
        };
    }
}
