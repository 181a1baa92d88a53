namespace Pexa.Meta.Network;

/// <summary>What the device knows of one world is wrong in another: it is wiped, and the game starts anew.</summary>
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
        var before = _previous;
        _previous = world;
        if (before == "")
            return;
        var reason = $"World change {before} -> {world}";
        Log.Error(reason);
        cleaner.Clean();
        _disposable.Add(
            errorNotifier.CreateNotify(WorldChangeErrorAlias).Subscribe(_ => gameRestarter.Restart(reason))
        );
    }
}
