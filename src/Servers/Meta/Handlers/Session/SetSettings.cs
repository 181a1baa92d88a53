using Google.Protobuf;

namespace Pexa.Servers.Handlers;

sealed class SetSettings : MetaHandler<quibDTO.SetSettingsRequest>
{
    /// <summary>Far more than the settings of the game need.</summary>
    const int MaxBytes = 16 << 10;

    protected override IMessage? Handle(MetaCall call, quibDTO.SetSettingsRequest request)
    {
        var settings = call.Player.Settings;
        foreach (var (key, value) in request.UserSettings.Concat(request.DeviceSettings))
            settings.Settings[key] = value;
        MetaError.Unless(settings.CalculateSize() <= MaxBytes, quibDTO.RequestErrorCode.InvalidSettings);

        // The client counts. A request whose answer was lost comes again with the same number.
        settings.StateId = Math.Max(settings.StateId, request.StateId);
        return null;
    }
}
