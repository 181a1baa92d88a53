namespace Pexa.Common.Utils;

/// <summary>Singleton that holds resources of a world's systems, and disposes of them with the world.</summary>
public sealed class WorldAllocator : IComponent, IDisposable
{
    readonly Stack<IDisposable> _owned = [];

    public T Own<T>(T resource)
        where T : IDisposable
    {
        _owned.Push(resource);
        return resource;
    }

    /// <summary>Disposes of the resources in reverse order, because later ones may depend on earlier ones.</summary>
    public void Dispose()
    {
        while (_owned.TryPop(out var resource))
            resource.Dispose();
    }
}

public sealed class WorldAllocatorSystem : SystemBase
{
    /// <summary>Must be called right after the world was created, before its systems are.</summary>
    public static void CreateAllocator(World world) => world.Create(new WorldAllocator());

    protected override void OnCreate() => Require<WorldAllocator>();

    protected override void OnUpdate() { }

    protected override void OnStopRunning()
    {
        if (World.TrySingleton<WorldAllocator>(out var allocator))
            allocator.Dispose();
    }
}
