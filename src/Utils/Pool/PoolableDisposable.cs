using Engine.Hosting;

namespace Pexa.Utils.Pool;

/// <summary>Disposable that returns to the <see cref="GenericDisposablePool"/> when it is disposed. It must not be used
/// after that.</summary>
public abstract class PoolableDisposable : IDisposable
{
    protected bool Pooled { get; private set; }

    /// <summary>Disposes the content and returns this object to the pool. A second call only logs an error; otherwise
    /// the object would be pooled twice and get two owners.</summary>
    public void Dispose()
    {
        if (Pooled)
        {
            Log.Error("Dispose call on disposable that returned to pool");
            return;
        }
        DisposeContent();
        GenericDisposablePool.Return(this);
    }

    protected abstract void DisposeContent();

    protected void CheckPooled()
    {
        if (Pooled)
            Log.Error("Attempt to use pooled disposable");
    }

    internal void OnGet() => Pooled = false;

    internal void OnReturn() => Pooled = true;
}
