/*
 * Creates the player on the server, and leaves the answer to the base class, which ends the step.
 * The base class calls Request when the step starts and OnCleanup when it ends. In between, the
 * normal step waits on the stream of user names, while the tester's step sends at once with a
 * fixed name. Both build the common part of their message with RequestFor.
 */
using Kestro.ConfigVersioning;
using Kestro.Logs;
using pexaDTO;

namespace Pexa.Meta.Network;

/// <summary>Waits until the new player has entered a name, and lets the server create the player.</summary>
public class CreatePlayerNetworkState(
    INetworkRequestsSender<MSP.Request> sender,
    IConnectionRestarter connectionRestarter,
    IAppSettings<ConfigVersion> version,
    IUserInfoGlobalModel userInfo,
    DeviceInfoLogger deviceInfo
) : RequestNetworkState<ExtendedPlayer>(sender, connectionRestarter)
{
    IDisposable? _name;

    /// <summary>
    /// Take(1) ends the subscription after the first usable name, so a later change of the name
    /// can't create a second player. A name of only spaces is skipped and the wait goes on.
    /// </summary>
    protected override void Request() =>
        _name = userInfo
            .Username.Where(name => !string.IsNullOrWhiteSpace(name))
            .Take(1)
            .Subscribe(name => SendRequest(MSP.Request.CREATE_PLAYER, RequestFor(name!)));

    protected override void OnCleanup() => _name?.Dispose();

    protected CreatePlayerRequest RequestFor(string name) =>
        new()
        {
            DisplayName = name,
            Version = version.Settings.Full,
            DeviceInfo = deviceInfo.GetLogData().ToString(),
        };
}

/// <summary>Creates a player for a tester. They need no name, and start with many items.</summary>
public sealed class CreateCheaterPlayerNetworkState(
    INetworkRequestsSender<MSP.Request> sender,
    IConnectionRestarter connectionRestarter,
    IAppSettings<ConfigVersion> version,
    IUserInfoGlobalModel userInfo,
    DeviceInfoLogger deviceInfo
) : CreatePlayerNetworkState(sender, connectionRestarter, version, userInfo, deviceInfo)
{
    protected override void Request() =>
        SendRequest(
            MSP.Request.CREATE_CHEATER_PLAYER,
            new CreateCheaterPlayerRequest { CreateRequest = RequestFor("PLAYER"), PlayerPreset = 1 }
        );
}
