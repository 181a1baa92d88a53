using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ChangePickupSkin : MetaHandler<PickupCustomization>
{
    sealed record Skin(int Pickup, bool IsDefault);

    protected override IMessage? Handle(MetaCall call, PickupCustomization request)
    {
        var isKnown = Wardrobe
            .Catalogue(call)
            .Any(item => item.Kind == CustomizationType.PickupSkin && item.Id == request.Skin);
        MetaError.Unless(isKnown, RequestErrorCode.InvalidPickupSkin);
        var skin = call.Rules.Call<Skin>("getPickupSkinById", request.Skin);
        MetaError.Unless(skin.Pickup == request.Pickup, RequestErrorCode.IncompatibleCustomization);
        if (!skin.IsDefault)
            Wardrobe.PutOn(call, CustomizationType.PickupSkin, request.Skin, RequestErrorCode.InvalidPickupSkin);
        var pickups = call.Player.PlayerCustomization.Pickups;
        pickups.RemoveAll(old => old.Pickup == request.Pickup);
        pickups.Add(request);
        return null;
    }
}
