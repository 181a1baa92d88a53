/*
 * Reacts to the archives that the network chain reports, from Initialize until Dispose. A usable
 * archive is written and the game restarts at once. Null means that a restart is needed first, so
 * the player gets a notice and the restart follows its answer. An archive that can't be written is
 * recorded as refused.
 */
using CommonError = Kestro.Networking.Proto.RequestErrorCode;

namespace Pexa.Meta.Network;

/// <summary>Saves a downloaded archive, and restarts the game so that it is used.</summary>
public sealed class ConfigHandler(
    PexaNetworkChainObserver observer,
    IWritableDataProvider<Decryptor> configs,
    ArchiveKeys keys,
    INetworkBalancerManager balancer,
    RefusedConfigs refused,
    IErrorNotifier<int> errorNotifier,
    IGameRestarter gameRestarter
) : IInitializable, IDisposable
{
    const int Outdated = (int)CommonError.InvalidConfigVersion;

    readonly CompositeDisposable _disposable = [];

    public void Initialize() => _disposable.Add(observer.OnConfigReceived.Subscribe(OnConfig));

    public void Dispose() => _disposable.Dispose();

    /// <summary>
    /// The refusal must be recorded before this returns: ConfigNetworkState compares the count of
    /// refused versions right after it raises the event, and fails the step if the count grew, say
    /// from 0 to 1.
    /// </summary>
    void OnConfig(byte[]? bytes)
    {
        if (bytes == null)
            _disposable.Add(errorNotifier.CreateNotify(Outdated).Subscribe(_ => gameRestarter.Restart(Outdated)));
        else if (configs.TryOverwrite(new Decryptor(bytes, keys)))
            gameRestarter.Restart("Config received");
        else
            refused.Add(balancer.getConfigVersion()!);
    }
}
