/*
 * Remembers that a player has arrived, which ConfigNetworkState reads to decide between
 * downloading an archive and asking for a restart.
 */
namespace Pexa.Meta.Network;

public interface IPlayerLoader
{
    /// <summary>Whether a player has been loaded in this session.</summary>
    bool PlayerLaded { get; }
}

public sealed class PlayerHandler : IPlayerLoader, IDisposable
{
    readonly IDisposable _subscription;

    public PlayerHandler(PexaNetworkChainObserver observer) =>
        _subscription = observer.PlayerReceived.Subscribe(_ => PlayerLaded = true);

    /// <summary>
    /// Stays true after a lost connection, since nothing sets it back.
    /// </summary>
    public bool PlayerLaded { get; private set; }

    public void Dispose() => _subscription.Dispose();
}
