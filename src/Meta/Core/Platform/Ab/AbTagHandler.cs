namespace Pexa.Meta.Platform.Ab;

/// <summary>The tag counts from the start of a session, so another one from the server starts the game anew.</summary>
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
