using Kestro.KeyChain;

namespace Pexa.Meta.Network;

public interface IReadonlyWorldContainer
{
    /// <summary>The name of the world in capital letters; empty if there is none.</summary>
    string World { get; }
    bool Registered { get; }
}

public interface IWorldContainer : IReadonlyWorldContainer
{
    new string World { get; set; }
    void Clear();
}

public interface IReactiveWorldContainer : IWorldContainer
{
    IObservable<string> WorldChanged { get; }
}

/// <summary>The world, which is the group of servers that the player belongs to. It is stored in the key
/// chain.</summary>
public sealed class WorldContainer(IKeyChainStorage keyChain) : IReactiveWorldContainer, IDisposable
{
    const string WORLD_KEY = "world";

    readonly ReactiveEvent<string> _changed = new();
    string? _world;

    public IObservable<string> WorldChanged => _changed;
    public bool Registered => World != "";

    public string World
    {
        get => _world ??= keyChain.Get(WORLD_KEY) ?? "";
        set
        {
            var name = value.ToUpperInvariant();
            if (name == World)
                return;
            _world = name;
            Store(name);
            _changed.Raise(name);
        }
    }

    public void Clear() => World = "";

    public void Dispose() => _changed.Complete();

    /// <summary>On a full disk the way into the game goes on, up to where something is lost and the player is told. The
    /// next start gets the name from the balancer again.</summary>
    void Store(string name)
    {
        try
        {
            keyChain.Set(WORLD_KEY, name);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The name of the world can't be saved: {error.Message}");
        }
    }
}

/// <summary>Holds the world for a run without a key chain. <see cref="Clear"/> does nothing.</summary>
public sealed class DummyWorldContainer : IWorldContainer
{
    public string World { get; set; } = "";
    public bool Registered { get; set; }

    public void Clear() { }
}
