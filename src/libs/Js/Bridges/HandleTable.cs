namespace JSBridge.Managed;

/// <summary>Numbers for things that are held for somebody else. None is 0, and one that was given back finds nothing.
/// Each property that a converter reads passes through here, so a handle is no key but a place: the slot in its low
/// half, a serial number in its high half.</summary>
sealed class HandleTable<T>
    where T : class
{
    readonly List<(ulong Handle, T? Thing)> _slots = [];
    readonly Stack<int> _freeSlots = [];
    uint _serial;

    public int Count => _slots.Count - _freeSlots.Count;

    public T this[ulong handle] =>
        Find(handle) ?? throw new ArgumentException($"The handle {handle} was released, or never given.");

    public ulong Add(T? thing)
    {
        if (thing == null)
            return 0;
        if (!_freeSlots.TryPop(out var slot))
        {
            slot = _slots.Count;
            _slots.Add(default);
        }
        _serial = _serial % int.MaxValue + 1;
        var handle = (ulong)_serial << 32 | (uint)slot;
        _slots[slot] = (handle, thing);
        return handle;
    }

    public T? Find(ulong handle) =>
        (uint)handle < _slots.Count && _slots[(int)handle] is var held && held.Handle == handle ? held.Thing : null;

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
