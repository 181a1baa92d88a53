namespace Pexa.Meta.Network;

/// <summary>The step in which hosted services would be started. The stand-ins need no start, so it only logs the
/// environment.</summary>
public sealed class EngineServicesInitializationState(IAppSettings<EnvironmentSettings> environment) : NetworkStateBase
{
    public override void Start(object? data)
    {
        Log.Info($"Starting the hosted services of the environment '{environment.Settings?.EnvironmentName}'");
        OnSuccess(data);
    }

    public override void Stop() { }
}
