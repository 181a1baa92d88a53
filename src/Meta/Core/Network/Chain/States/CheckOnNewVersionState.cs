using Kestro.ConfigVersioning;

namespace Pexa.Meta.Network;

/// <summary>Compares the program's version with the one that the servers need. If they differ, the chain stops here for
/// good.</summary>
public sealed class CheckOnNewVersionState(IAppSettings<ConfigVersion> version) : NetworkStateBase
{
    const int DIMENSIONS = 3;

    public event Action? OnApplicationHaveNewVersionInStore;

    public override void Start(object? data)
    {
        if (data is not INetworkBalancerManager balancer)
            OnFail("balancer is null");
        else if (balancer.getConfigVersion() is not { } wanted)
            OnFail("configURL is null");
        else if (
            VariedVersionContainer.Compare(version.Settings.Version, wanted.Version, DIMENSIONS)
            == VariedVersionContainer.EqualityVersion.Equally
        )
            OnSuccess(balancer);
        else
            OnApplicationHaveNewVersionInStore.InvokeSafe();
    }

    public override void Stop() { }
}
