using System.Runtime.CompilerServices;

namespace JSBridge.Managed;

/// <summary>Gives out numeric handles for objects that other code refers to. The handle 0 stands for no object, and a
/// released handle finds nothing. A handle is looked up several times for each property that a converter reads. To make
/// this fast, a handle contains the index of its slot in the low half, and a serial number in the high half. The methods
/// are optimised from their first call on, since the first screens read their thousands of properties before the runtime
/// would get to it.</summary>
sealed class HandleTable<T>
    where T : class
{
    const int None = -1;

    struct Slot
    {
        public ulong Handle;
        public T? Item;

        /// <summary>Index of the next free slot, if this one is free.</summary>
        public int NextFree;
    }

    Slot[] _slots = new Slot[64];
    int _usedSlots;
    int _firstFree = None;
    uint _serial;

    public int Count { get; private set; }

    public T this[ulong handle]
    {
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        get => Find(handle) ?? throw Unknown(handle);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public ulong Add(T? item)
    {
        if (item == null)
            return 0;
        var index = TakeFreeSlot();
        _serial = _serial % int.MaxValue + 1;
        ref var slot = ref _slots[index];
        slot.Handle = (ulong)_serial << 32 | (uint)index;
        slot.Item = item;
        Count++;
        return slot.Handle;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public T? Find(ulong handle)
    {
        var index = (uint)handle;
        if (index >= (uint)_slots.Length)
            return null;
        ref readonly var slot = ref _slots[index];
        return slot.Handle == handle ? slot.Item : null;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Remove(ulong handle)
    {
        if (Find(handle) == null)
            return;
        var index = (int)(uint)handle;
        _slots[index] = new Slot { NextFree = _firstFree };
        _firstFree = index;
        Count--;
    }

    public void Clear()
    {
        Array.Clear(_slots);
        _usedSlots = 0;
        _firstFree = None;
        Count = 0;
    }

    static ArgumentException Unknown(ulong handle) => new($"The handle {handle} was released, or never given.");

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    int TakeFreeSlot()
    {
        var index = _firstFree;
        if (index != None)
        {
            _firstFree = _slots[index].NextFree;
            return index;
        }
        if (_usedSlots == _slots.Length)
            Array.Resize(ref _slots, _usedSlots * 2);
        return _usedSlots++;
    }
}
