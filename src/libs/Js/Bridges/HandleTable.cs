namespace JSBridge.Managed;

/// <summary>Numbers for things that are held for somebody else. None is 0, and one that was given back finds nothing. Each property that a
/// converter reads passes through here, so a handle is no key but a place: the slot in its low half, a serial number in its high half.</summary>
sealed class HandleTable<T>
    where T : class
{
    readonly List<(ulong Handle, T? Thing)> slots = [];
    readonly Stack<int> freeSlots = [];
    uint serial;

    public int Count => slots.Count - freeSlots.Count;

    public T this[ulong handle] =>
        Find(handle) ?? throw new ArgumentException($"The handle {handle} was released, or never given.");

    public ulong Add(T? thing)
    {
        if (thing == null)
            return 0;
        if (!freeSlots.TryPop(out var slot))
        {
            slot = slots.Count;
            slots.Add(default);
        }
        serial = serial % int.MaxValue + 1;
        var handle = (ulong)serial << 32 | (uint)slot;
        slots[slot] = (handle, thing);
        return handle;
    }

    public T? Find(ulong handle) =>
        (uint)handle < slots.Count && slots[(int)handle] is var held && held.Handle == handle ? held.Thing : null;

    public void Remove(ulong handle)
    {
        if (Find(handle) == null)
            return;
        slots[(int)handle] = default;
        freeSlots.Push((int)handle);
    }

    public void Clear()
    {
        slots.Clear();
        freeSlots.Clear();
    }
}
