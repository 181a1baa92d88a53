/*
 * Wraps a SerialDisposable so that its holder can be pooled and reused.
 */
using System.Reactive.Disposables;

namespace Pexa.Utils.Pool.Disposables;

/// <summary>Holds one disposable. Setting a new one disposes the previous one.</summary>
public sealed class PoolableSerialDisposable : PoolableDisposable
{
    readonly SerialDisposable _serialDisposable = new();

    public IDisposable? Disposable
    {
        get
        {
            CheckPooled();
            return _serialDisposable.Disposable;
        }
        set
        {
            CheckPooled();
            _serialDisposable.Disposable = value;
        }
    }

    /// <summary>
    /// Assigning null disposes the held object but keeps the SerialDisposable usable; once
    /// disposed, it would dispose each later value at once.
    /// </summary>
    protected override void DisposeContent() => _serialDisposable.Disposable = null;
}
