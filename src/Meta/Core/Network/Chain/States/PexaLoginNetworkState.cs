/*
 * Runs the login step with connection.Login and LoginTimeout divided by 1000, without fraction.
 */
namespace Pexa.Meta.Network;

public sealed class PexaLoginNetworkState(PexaSFSConnection connection, IAppSettings<NetworkSettings.Config> config)
    : LoginNetworkState(connection.Login, (int)(config.Settings.LoginTimeout / 1000));
