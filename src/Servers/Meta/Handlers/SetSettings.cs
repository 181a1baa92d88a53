/*
 * Merges the sent settings into the player's; keys that the request doesn't name keep their
 * values.
 */
using Google.Protobuf;
using quibDTO;

namespace Pexa.Servers.Handlers;

sealed class SetSettings : MetaHandler<SetSettingsRequest>
{
    protected override IMessage? Handle(MetaCall call, SetSettingsRequest request)
    {
        var settings = call.Player.Settings ??= new PlayerSettings();
        // Device settings come second, so they win if both maps hold the same key.
        foreach (var (key, value) in request.UserSettings.Concat(request.DeviceSettings))
            settings.Settings[key] = value;
        settings.StateId = request.StateId;
        return null;
    }
}
