namespace JSBridge.Managed;

/// <summary>Gives out numeric handles for objects that other code refers to. The handle 0 stands for no object, and a
/// released handle finds nothing. A handle is looked up for each property that a converter reads. To make this fast, a
/// handle contains the index of its slot in the low half, and a serial number in the high half.</summary>
sealed class HandleTable<T>
    where T : class
{
    readonly List<(ulong Handle, T? Item)> _slots = [];
    readonly Stack<int> _freeSlots = [];
    uint _serial;

    public int Count => _slots.Count - _freeSlots.Count;

    public T this[ulong handle] =>
        Find(handle) ?? throw new ArgumentException($"The handle {handle} was released, or never given.");

    public ulong Add(T? item)
    {
        if (item == null)
            return 0;
        if (!_freeSlots.TryPop(out var slot))
        {
            slot = _slots.Count;
            _slots.Add(default);
        }
        _serial = _serial % int.MaxValue + 1;
        var handle = (ulong)_serial << 32 | (uint)slot;
        _slots[slot] = (handle, item);
        return handle;
    }

    public T? Find(ulong handle) =>
        (uint)handle < _slots.Count && _slots[(int)handle] is var held && held.Handle == handle ? held.Item : null;

    public void Remove(ulong handle)
    {
        if (Find(handle) == null)
            return;
        _slots[(int)handle] = default;
        _freeSlots.Push((int)handle);
    }

    public void Clear()
    {
        _slots.Clear();
        _freeSlots.Clear();
    }
}
