using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ChangeCustomization : MetaHandler<ChangeCustomizationRequest>
{
    protected override IMessage? Handle(MetaCall call, ChangeCustomizationRequest request)
    {
        var look = call.Player.PlayerCustomization;
        look.AvatarId = Wardrobe.PutOn(
            call,
            CustomizationType.Avatar,
            request.AvatarId,
            RequestErrorCode.InvalidPlayerAvatar
        );
        look.FrameId = Wardrobe.PutOn(
            call,
            CustomizationType.Frame,
            request.FrameId,
            RequestErrorCode.InvalidPlayerFrame
        );
        look.BackgroundId = Wardrobe.PutOn(
            call,
            CustomizationType.Bg,
            request.BackgroundId,
            RequestErrorCode.InvalidPlayerBackground
        );
        return null;
    }
}
