namespace Pexa.Common.Utils;

/// <summary>Keeps what systems of a world hold for longer than a frame, and disposes it with the world. One a
/// world.</summary>
public sealed class WorldAllocator : IComponent, IDisposable
{
    readonly Stack<IDisposable> _owned = [];

    public T Own<T>(T resource)
        where T : IDisposable
    {
        _owned.Push(resource);
        return resource;
    }

    /// <summary>The last one taken goes first, as it may lean on earlier ones.</summary>
    public void Dispose()
    {
        while (_owned.TryPop(out var resource))
            resource.Dispose();
    }
}

public sealed class WorldAllocatorSystem : SystemBase
{
    /// <summary>To be called right after the world is made, before its systems are.</summary>
    public static void CreateAllocator(World world) => world.Create(new WorldAllocator());

    protected override void OnCreate() => Require<WorldAllocator>();

    protected override void OnUpdate() { }

    protected override void OnStopRunning()
    {
        if (World.TrySingleton<WorldAllocator>(out var allocator))
            allocator.Dispose();
    }
}
