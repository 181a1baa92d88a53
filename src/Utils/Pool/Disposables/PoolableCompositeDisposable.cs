using System.Collections;

namespace Pexa.Utils.Pool.Disposables;

/// <summary>Disposes several objects at once. They are stored in a linked list of small pooled nodes, so that repeated
/// use allocates no memory. The nodes are disposed from the last to the first, and the objects of a node in the order
/// in which they were added.</summary>
public sealed class PoolableCompositeDisposable : PoolableDisposable, ICollection<IDisposable>
{
    /// <summary>Capacity of the list in a node, which holds one object less than this.</summary>
    const int MAX_SIZE = 3;

    readonly List<IDisposable> _disposables = new(MAX_SIZE);
    PoolableCompositeDisposable? _nextNode;

    // Only used in the first node.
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

    /// <summary>Disposes all objects, those of the first node first. This object can be used further.</summary>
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
