using Pexa.Meta.Infrastructure;

namespace Pexa.Meta.Installers;

/// <summary>Fills the pools of a scene that is already running, with one view in each frame. So a player doesn't wait
/// for views that nobody sees yet.</summary>
public sealed class PoolFiller : ITickable
{
    /// <summary>The pools that still need views; each is contained once for every missing view.</summary>
    readonly Queue<Func<MemoryPool<PoolableObject>>> _missing = [];

    public void Add(Func<MemoryPool<PoolableObject>> pool, int views)
    {
        for (var i = 0; i < views; i++)
            _missing.Enqueue(pool);
    }

    public void Tick()
    {
        if (_missing.TryDequeue(out var pool))
            pool().AddIdle();
    }
}
