using System.Runtime.CompilerServices;

namespace JSBridge.Managed;

/// <summary>Gives out numeric handles for objects that other code refers to. The handle 0 stands for no object, and a
/// released handle finds nothing. A handle is looked up for each property that a converter reads. To make this fast, a
/// handle contains the index of its slot in the low half, and a serial number in the high half.</summary>
sealed class HandleTable<T>
    where T : class
{
    (ulong Handle, T? Item)[] _slots = new (ulong, T?)[64];
    int _usedSlots;
    readonly Stack<int> _freeSlots = [];
    uint _serial;

    public int Count => _usedSlots - _freeSlots.Count;

    public T this[ulong handle] =>
        Find(handle) ?? throw new ArgumentException($"The handle {handle} was released, or never given.");

    public ulong Add(T? item)
    {
        if (item == null)
            return 0;
        if (!_freeSlots.TryPop(out var slot))
            slot = _usedSlots++;
        if (slot == _slots.Length)
            Array.Resize(ref _slots, slot * 2);
        _serial = _serial % int.MaxValue + 1;
        var handle = (ulong)_serial << 32 | (uint)slot;
        _slots[slot] = (handle, item);
        return handle;
    }

    // Optimised from its first call on: the first screens read their thousands of properties before the runtime would
    // get to it.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public T? Find(ulong handle)
    {
        var slot = (uint)handle;
        if (slot >= (uint)_slots.Length)
            return null;
        ref readonly var held = ref _slots[slot];
        return held.Handle == handle ? held.Item : null;
    }

    public void Remove(ulong handle)
    {
        if (Find(handle) == null)
            return;
        _slots[(uint)handle] = default;
        _freeSlots.Push((int)handle);
    }

    public void Clear()
    {
        Array.Clear(_slots);
        _usedSlots = 0;
        _freeSlots.Clear();
    }
}
