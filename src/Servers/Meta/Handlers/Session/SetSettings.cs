using Google.Protobuf;

namespace Pexa.Servers.Handlers;

sealed class SetSettings : MetaHandler<quibDTO.SetSettingsRequest>
{
    protected override IMessage? Handle(MetaCall call, quibDTO.SetSettingsRequest request)
    {
        var settings = call.Player.Settings;
        foreach (var (key, value) in request.UserSettings.Concat(request.DeviceSettings))
            settings.Settings[key] = value;

        // The client counts. A request whose answer was lost comes again with the same number.
        settings.StateId = Math.Max(settings.StateId, request.StateId);
        return null;
    }
}
