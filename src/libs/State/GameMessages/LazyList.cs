namespace Kestro.GameMessages;

/// <summary>A list that may be changed while it is walked by position: what is added is there at once, what is removed
/// goes with the next <see cref="Get"/>, with all its equals.</summary>
public sealed class LazyList<T>
{
    readonly List<T> _data = [];
    readonly List<T> _leaving = [];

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
            _leaving.Add(data);
    }

    public void RemoveAll(T data) => Remove(data);

    public void Clear() => _leaving.AddRange(_data);

    public List<T> Get()
    {
        if (_leaving.Count > 0)
            _data.RemoveAll(_leaving.Contains);
        _leaving.Clear();
        return _data;
    }
}
