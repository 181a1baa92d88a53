using System.Runtime.InteropServices;
using Engine.Entities;

namespace Pexa.Common.Types;

/// <summary>The hash of a scene as four plain words, for messages. All zero stands for no scene.</summary>
public struct SerializedSceneHash
{
    public uint x, y, z, w;

    public SerializedSceneHash(Hash128 hash) => SceneHash = hash;

    public Hash128 SceneHash
    {
        readonly get => new((ulong)x << 32 | y, (ulong)z << 32 | w);
        set => (x, y, z, w) = ((uint)(value.High >> 32), (uint)value.High, (uint)(value.Low >> 32), (uint)value.Low);
    }

    public readonly bool IsValid => (x | y | z | w) != 0;
}

/// <summary>Up to 15 scene hashes of fixed size, for messages. The last valid one ends the list; holes before it count.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct SerializedSceneHashCollection
{
    public const int MAX_CAPACITY = 15;

    public SerializedSceneHash s1, s2, s3, s4, s5, s6, s7, s8, s9, s10, s11, s12, s13, s14, s15;

    public readonly int GetCapacity() => MAX_CAPACITY;

    public readonly int GetCount()
    {
        var slots = Slots(in this);
        for (var i = slots.Length; i > 0; i--)
            if (slots[i - 1].IsValid) return i;
        return 0;
    }

    public readonly SerializedSceneHash Get(int id) =>
        (uint)id < MAX_CAPACITY ? Slots(in this)[id] : throw new ArgumentOutOfRangeException(nameof(id), id, null);

    /// <summary>Ignored where there is no such place.</summary>
    public void Set(int id, SerializedSceneHash hash)
    {
        if ((uint)id < MAX_CAPACITY) MemoryMarshal.CreateSpan(ref s1, MAX_CAPACITY)[id] = hash;
    }

    /// <summary>Puts a hash after the last valid one, unless the list is full.</summary>
    public void Add(SerializedSceneHash hash) => Set(GetCount(), hash);

    /// <summary>The list as it is now.</summary>
    public readonly IEnumerable<SerializedSceneHash> GetAll()
    {
        var count = GetCount();
        for (var i = 0; i < count; i++) yield return Get(i);
    }

    static ReadOnlySpan<SerializedSceneHash> Slots(in SerializedSceneHashCollection list) =>
        MemoryMarshal.CreateReadOnlySpan(in list.s1, MAX_CAPACITY);
}
