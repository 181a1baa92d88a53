using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ChangeCustomization : MetaHandler<ChangeCustomizationRequest>
{
    protected override IMessage? Handle(MetaCall call, ChangeCustomizationRequest request)
    {
        var customization = call.Player.PlayerCustomization;
        customization.AvatarId = Wardrobe.PutOn(
            call,
            CustomizationType.Avatar,
            request.AvatarId,
            RequestErrorCode.InvalidPlayerAvatar
        );
        customization.FrameId = Wardrobe.PutOn(
            call,
            CustomizationType.Frame,
            request.FrameId,
            RequestErrorCode.InvalidPlayerFrame
        );
        customization.BackgroundId = Wardrobe.PutOn(
            call,
            CustomizationType.Bg,
            request.BackgroundId,
            RequestErrorCode.InvalidPlayerBackground
        );
        return null;
    }
}
