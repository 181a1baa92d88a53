namespace Pexa.Meta.Network;

public interface ITimeoutHolder
{
    /// <summary>Seconds.</summary>
    float GetTimeout(MSP.Request request);
}

public sealed class TimeoutHolder(IAppSettings<NetworkSettings.Config> config, IAProtocolDefinition protocol)
    : ITimeoutHolder
{
    public float GetTimeout(MSP.Request request) => config.Settings.GetTimeoutForCmd(protocol[request].CommandString);
}
