using Kestro.ConfigVersioning;
using CommonError = Kestro.Networking.Proto.RequestErrorCode;

namespace Pexa.Meta.Network;

public interface IRequestVersionInspector
{
    /// <summary>Whether the request may be sent. If it changes the player by rules that the server no longer accepts,
    /// the player is told and the game restarts.</summary>
    bool InspectRequest(MSP.Request request);
}

public sealed class RequestVersionInspector(
    IGameRestartScheduler gameRestartScheduler,
    IAProtocolDefinition protocolDefinition,
    IAppSettings<ConfigVersion> currentConfigVersion
) : IRequestVersionInspector
{
    VariedVersionContainer? _minSupportedConfigVersion;

    public void SetUpdateVersion(quibDTO.UpdateVersion updateVersion) =>
        _minSupportedConfigVersion = new(updateVersion.Minimal.Split('-')[0]);

    public bool InspectRequest(MSP.Request request)
    {
        if (
            protocolDefinition[request] is { isOffline: false, isStateChanger: false }
            || IsCurrentConfigVersionSupported()
        )
            return true;
        gameRestartScheduler.ScheduleRestartWithErrorNotify((int)CommonError.InvalidConfigVersion);
        return false;
    }

    public bool IsCurrentConfigVersionSupported()
    {
        if (_minSupportedConfigVersion is null || currentConfigVersion.Settings.Version >= _minSupportedConfigVersion)
            return true;
        Log.Warning("Current config is outdated!");
        return false;
    }
}
