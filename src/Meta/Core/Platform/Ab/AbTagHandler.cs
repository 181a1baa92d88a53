namespace Pexa.Meta.Platform.Ab;

/// <summary>Restarts the game when the server has put the player into another test group, because the group's settings
/// are only read at the start of a session.</summary>
public sealed class AbTagHandler(PexaNetworkChainObserver observer, IGameRestarter gameRestarter, IAbTagStorage storage)
    : IInitializable,
        IDisposable
{
    IDisposable? _subscription;

    public void Initialize() =>
        _subscription = observer
            .PlayerReceived.Where(player => player.PrimaryPlayer != null)
            .Subscribe(player => Compare(player.PrimaryPlayer.AbTag));

    public void Dispose() => _subscription?.Dispose();

    void Compare(string tag)
    {
        Log.Info($"[AbTag] Current ab tag '{storage.AbTag}'");
        if (tag == storage.AbTag)
            return;
        Log.Info($"[AbTag] Change ab tag from '{storage.AbTag}' to '{tag}'");
        storage.AbTag = tag;
        gameRestarter.Restart("Change ab tag");
    }
}
