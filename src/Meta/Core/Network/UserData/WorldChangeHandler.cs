namespace Pexa.Meta.Network;

/// <summary>Handles a change of the world, which is a group of servers. The player's data on this device belongs to the
/// old world, so it is deleted and the game restarts.</summary>
public sealed class WorldChangeHandler(
    IReactiveWorldContainer worlds,
    IErrorNotifier<string> errorNotifier,
    IGameRestarter gameRestarter,
    IUserDataCleaner cleaner
) : IInitializable, IDisposable
{
    const string WorldChangeErrorAlias = "server_changed";

    readonly CompositeDisposable _disposable = [];
    string _previous = "";

    public void Initialize()
    {
        _previous = worlds.World;
        _disposable.Add(worlds.WorldChanged.Subscribe(OnChanged));
    }

    public void Dispose() => _disposable.Dispose();

    void OnChanged(string world)
    {
        var previous = _previous;
        _previous = world;
        if (previous == "")
            return;
        var reason = $"World change {previous} -> {world}";
        Log.Error(reason);
        cleaner.Clean();
        _disposable.Add(
            errorNotifier.CreateNotify(WorldChangeErrorAlias).Subscribe(_ => gameRestarter.Restart(reason))
        );
    }
}
