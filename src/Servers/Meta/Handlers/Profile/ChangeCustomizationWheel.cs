using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ChangeCustomizationWheel : MetaHandler<ChangeCustomizationWheelRequest>
{
    protected override IMessage? Handle(MetaCall call, ChangeCustomizationWheelRequest request)
    {
        var slot = request.WheelValue ?? throw new MetaError(RequestErrorCode.InvalidWheelValue);
        Wardrobe.CheckWheelPosition(call, slot.Position);
        if (slot.Type == CustomizationWheelType.WtTaunt)
            Wardrobe.PutOn(call, CustomizationType.Taunt, slot.Id, RequestErrorCode.InvalidTaunt);
        else if (slot.Type == CustomizationWheelType.WtEmoji)
            Wardrobe.PutOn(call, CustomizationType.Emoji, slot.Id, RequestErrorCode.InvalidEmoji);
        else
            throw new MetaError(RequestErrorCode.InvalidWheelValue);
        var wheel = call.Player.PlayerCustomization.Wheel;
        wheel.RemoveAll(old => old.Position == slot.Position);
        wheel.Add(slot);
        return null;
    }
}
