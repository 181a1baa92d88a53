using System.Runtime.CompilerServices;

namespace Pexa.Common.Types;

/// <summary>The hash of a scene as four numbers, for use in messages.</summary>
public struct SerializedSceneHash
{
    public uint x,
        y,
        z,
        w;

    public SerializedSceneHash(Hash128 hash) => SceneHash = hash;

    public Hash128 SceneHash
    {
        readonly get => new((ulong)x << 32 | y, (ulong)z << 32 | w);
        set
        {
            x = (uint)(value.High >> 32);
            y = (uint)value.High;
            z = (uint)(value.Low >> 32);
            w = (uint)value.Low;
        }
    }

    public readonly bool IsValid => (x | y | z | w) != 0;
}

/// <summary>A list of up to 15 scenes with a fixed size. Further ones are dropped.</summary>
public struct SerializedSceneHashCollection
{
    public const int MAX_CAPACITY = 15;

    [InlineArray(MAX_CAPACITY)]
    struct Slots
    {
        SerializedSceneHash _first;
    }

    Slots _slots;

    public static int GetCapacity() => MAX_CAPACITY;

    /// <summary>Returns the number of elements up to the last valid one; invalid ones before it are counted
    /// too.</summary>
    public readonly int GetCount()
    {
        for (var i = MAX_CAPACITY; i > 0; i--)
            if (_slots[i - 1].IsValid)
                return i;
        return 0;
    }

    public readonly SerializedSceneHash Get(int id) =>
        (uint)id < MAX_CAPACITY ? _slots[id] : throw new ArgumentOutOfRangeException(nameof(id), id, null);

    public void Set(int id, SerializedSceneHash hash)
    {
        if ((uint)id < MAX_CAPACITY)
            _slots[id] = hash;
    }

    public void Add(SerializedSceneHash hash) => Set(GetCount(), hash);

    public readonly IEnumerable<SerializedSceneHash> GetAll()
    {
        var count = GetCount();
        for (var i = 0; i < count; i++)
            yield return Get(i);
    }
}
