using Engine.Hosting;

namespace Pexa.Utils.Pool;

/// <summary>A holder that goes to the <see cref="GenericDisposablePool"/> when it is disposed, and must not be used
/// from then on.</summary>
public abstract class PoolableDisposable : IDisposable
{
    protected bool Pooled { get; private set; }

    /// <summary>A second call is reported and does nothing: were the holder pooled twice, two owners would share
    /// it.</summary>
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
