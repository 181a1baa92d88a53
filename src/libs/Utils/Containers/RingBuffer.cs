using System.Numerics;
using System.Runtime.InteropServices;

namespace Kestro.Utils;

/// <summary>Number that is alone on its cache line, so that two threads don't slow each other down.</summary>
[StructLayout(LayoutKind.Explicit, Size = 128)]
struct PaddedLong
{
    [FieldOffset(64)]
    long _value;

    public long Acquire() => Volatile.Read(ref _value);

    public void Release(long next) => Volatile.Write(ref _value, next);

    public long AfterFence()
    {
        Interlocked.MemoryBarrier();
        return Volatile.Read(ref _value);
    }
}

/// <summary>Queue of fixed size between exactly one writing and one reading thread. It uses no locks; a thread that has
/// to wait spins.</summary>
public sealed class RingBuffer<T>
{
    const int NeverSleep = -1;

    readonly T[] _entries;
    readonly int _modMask;
    PaddedLong _consumerCursor,
        _producerCursor;

    /// <param name="capacity">Number of items, rounded up to a power of two.</param>
    public RingBuffer(int capacity)
    {
        _entries = new T[NextPowerOfTwo(capacity)];
        _modMask = _entries.Length - 1;
    }

    public int Capacity => _entries.Length;
    public int Count => (int)(_producerCursor.AfterFence() - _consumerCursor.AfterFence());

    /// <summary>Item by its running number, which may exceed the capacity; slots are reused in a circle.</summary>
    public T this[long index]
    {
        get => _entries[index & _modMask];
        set => _entries[index & _modMask] = value;
    }

    public void Enqueue(T item)
    {
        var next = _producerCursor.Acquire() + 1;
        var spin = new SpinWait();
        while (next - Capacity > _consumerCursor.Acquire())
            spin.SpinOnce(NeverSleep);
        this[next] = item;
        _producerCursor.Release(next);
    }

    public T Dequeue()
    {
        var next = _consumerCursor.Acquire() + 1;
        var spin = new SpinWait();
        while (_producerCursor.Acquire() < next)
            spin.SpinOnce(NeverSleep);
        var item = this[next];
        _consumerCursor.Release(next);
        return item;
    }

    public bool TryDequeue(out T? obj)
    {
        var any = _producerCursor.Acquire() > _consumerCursor.Acquire();
        obj = any ? Dequeue() : default;
        return any;
    }

    public static int NextPowerOfTwo(int x) => (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(x, 2));
}
