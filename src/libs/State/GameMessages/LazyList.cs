namespace Kestro.GameMessages;

/// <summary>List that may be changed while it is iterated by index. Added items appear at once. Removed items,
/// including all equal ones, disappear at the next <see cref="Get"/>.</summary>
public sealed class LazyList<T>
{
    readonly List<T> _data = [];
    readonly List<T> _removed = [];

    public void Add(T? data)
    {
        if (data != null)
            _data.Add(data);
    }

    public void AddNotExist(T data)
    {
        if (!_data.Contains(data))
            Add(data);
    }

    public void Remove(T data)
    {
        if (_data.Contains(data))
            _removed.Add(data);
    }

    public void RemoveAll(T data) => Remove(data);

    public void Clear() => _removed.AddRange(_data);

    public List<T> Get()
    {
        if (_removed.Count > 0)
            _data.RemoveAll(_removed.Contains);
        _removed.Clear();
        return _data;
    }
}
