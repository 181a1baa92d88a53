namespace Pexa.Meta.Network;

public interface ITimeoutHolder
{
    /// <summary>Returns the timeout of a request in seconds.</summary>
    float GetTimeout(MSP.Request request);
}

public sealed class TimeoutHolder(IAppSettings<NetworkSettings.Config> config, IAProtocolDefinition protocol)
    : ITimeoutHolder
{
    public float GetTimeout(MSP.Request request) => config.Settings.GetTimeoutForCmd(protocol[request].CommandString);
}
