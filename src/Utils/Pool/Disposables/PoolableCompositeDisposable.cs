using System.Collections;

namespace Pexa.Utils.Pool.Disposables;

/// <summary>Disposes all it holds at once. Stored as a chain of small pooled nodes, so that steady use allocates
/// nothing; the chain is disposed from its last node to its first, each node in the order of adding.</summary>
public sealed class PoolableCompositeDisposable : PoolableDisposable, ICollection<IDisposable>
{
    /// <summary>A node holds one less.</summary>
    const int MAX_SIZE = 3;

    readonly List<IDisposable> _disposables = new(MAX_SIZE);
    PoolableCompositeDisposable? _nextNode;

    // Of use in the head alone.
    PoolableCompositeDisposable? _lastNode;
    int _cachedCount;

    public int Count
    {
        get
        {
            CheckPooled();
            return _cachedCount;
        }
    }

    public bool IsReadOnly
    {
        get
        {
            CheckPooled();
            return false;
        }
    }

    public void Add(IDisposable item)
    {
        ArgumentNullException.ThrowIfNull(item);
        CheckPooled();
        var last = _lastNode ?? this;
        if (last._disposables.Count + 1 >= MAX_SIZE)
            last = last._nextNode = _lastNode = GenericDisposablePool.Get<PoolableCompositeDisposable>();
        last._disposables.Add(item);
        _cachedCount++;
    }

    public bool Contains(IDisposable item)
    {
        CheckPooled();
        for (var node = this; node != null; node = node._nextNode)
            if (node._disposables.Contains(item))
                return true;
        return false;
    }

    /// <summary>Disposes all it holds, its own first, and stays in use.</summary>
    public void Clear()
    {
        CheckPooled();
        ClearCompositeDisposable();
        _nextNode?.Dispose();
        Unlink();
    }

    protected override void DisposeContent()
    {
        _nextNode?.Dispose();
        ClearCompositeDisposable();
        Unlink();
    }

    void ClearCompositeDisposable()
    {
        foreach (var item in _disposables)
            item.Dispose();
        _disposables.Clear();
    }

    void Unlink()
    {
        _nextNode = null;
        _lastNode = null;
        _cachedCount = 0;
    }

    public IEnumerator<IDisposable> GetEnumerator()
    {
        CheckPooled();
        for (var node = this; node != null; node = node._nextNode)
            foreach (var item in node._disposables)
                yield return item;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    bool ICollection<IDisposable>.Remove(IDisposable item) => throw new NotImplementedException("Not supported");

    void ICollection<IDisposable>.CopyTo(IDisposable[] array, int index) =>
        throw new NotImplementedException("Not supported");
}
