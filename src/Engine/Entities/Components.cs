using System.Runtime.InteropServices;

namespace Engine.Entities;

/// <summary>Data of an entity. It is a struct if the simulation reads it every tick, and a class if it holds resources.
/// A class that is <see cref="IDisposable"/> is disposed when it is removed from its entity.</summary>
public interface IComponent;

/// <summary>Element of a <see cref="DynamicBuffer{T}"/>, which is a list on an entity.</summary>
public interface IBufferElement;

/// <summary>Marks a component that can be switched off and on without moving its entity.</summary>
public interface IEnableable;

/// <summary>Marks a component that outlives its entity. A destroyed entity keeps only these components, and is gone for
/// good when the last of them is removed.</summary>
public interface ICleanup;

/// <summary>Marks an entity that ordinary queries, the physics world and the renderer ignore.</summary>
public struct Disabled : IComponent;

/// <summary>Marks an entity that only serves to be copied. Ordinary queries ignore it.</summary>
public struct Template : IComponent;

/// <summary>Enabled while the entity takes part in the tick that is being simulated.</summary>
public struct Simulate : IComponent, IEnableable;

/// <summary>Lists the entities that belong to the owner of this buffer, the owner first. They are copied and destroyed
/// with it, and the references among the copies point to the copies.</summary>
public struct LinkedEntity(Entity value) : IBufferElement
{
    public Entity Value = value;
}

/// <summary>A list on an entity. This handle stays valid while the entity has the buffer, whatever else
/// changes.</summary>
public readonly struct DynamicBuffer<T>
{
    readonly BufferData<T>? data;

    internal DynamicBuffer(BufferData<T>? data) => this.data = data;

    /// <summary>False when the entity has no such buffer.</summary>
    public bool Exists => data != null;
    public int Length => data?.Count ?? 0;
    public bool IsEmpty => Length == 0;

    public ref T this[int index]
    {
        get
        {
            if ((uint)index >= (uint)Data.Count)
                throw new IndexOutOfRangeException($"{typeof(T).Name}[{index}] of {Length}");
            return ref Data.Items[index];
        }
    }

    public Span<T> Span => data == null ? default : data.Items.AsSpan(0, data.Count);
    BufferData<T> Data => data ?? throw new InvalidOperationException($"The entity has no buffer of {typeof(T).Name}.");

    public Span<T>.Enumerator GetEnumerator() => Span.GetEnumerator();

    public void Add(in T value)
    {
        var data = Data;
        if (data.Count == data.Items.Length)
            Array.Resize(ref data.Items, data.Count * 2);
        data.Items[data.Count++] = value;
    }

    public void Clear() => Resize(0);

    /// <summary>Makes room for <paramref name="count"/> elements. Copies of the entity get the same room.</summary>
    public void Reserve(int count)
    {
        if (count > Data.Items.Length)
            Array.Resize(ref Data.Items, count);
    }

    /// <summary>Changes the length; new elements are zeroed.</summary>
    public void Resize(int length)
    {
        var data = Data;
        if (length > data.Items.Length)
            Array.Resize(ref data.Items, Math.Max(length, data.Items.Length * 2));
        if (length < data.Count)
            Array.Clear(data.Items, length, data.Count - length);
        data.Count = length;
    }

    /// <summary>Removes an element, and keeps the order of the others.</summary>
    public void RemoveAt(int index)
    {
        _ = this[index];
        var data = Data;
        Array.Copy(data.Items, index + 1, data.Items, index, data.Count - index - 1);
        Resize(data.Count - 1);
    }

    /// <summary>Removes an element by moving the last one to its index.</summary>
    public void RemoveAtSwapBack(int index)
    {
        this[index] = this[Length - 1];
        Resize(Length - 1);
    }

    public void CopyFrom(ReadOnlySpan<T> values)
    {
        Resize(values.Length);
        values.CopyTo(Data.Items);
    }
}

/// <summary>The small list that a buffer column stores for each entity. It is reused when the entity is gone.</summary>
sealed class BufferData<T>
{
    /// <summary>There is some room from the start, so that the first element doesn't allocate memory during
    /// play.</summary>
    public T[] Items = new T[4];
    public int Count;
}

/// <summary>A 128-bit hash that identifies a piece of content: a scene, a clip or a template.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct Hash128(ulong High, ulong Low)
{
    public bool IsEmpty => High == 0 && Low == 0;

    /// <summary>Returns the hash of a name, which is the same on every machine.</summary>
    public static Hash128 Of(string name)
    {
        ulong a = 14695981039346656037,
            b = 1099511628211;
        foreach (var unit in name)
        {
            a = (a ^ unit) * 1099511628211;
            b = (b + unit) * 0x9E3779B97F4A7C15;
            b ^= b >> 29;
        }
        return new Hash128(a, b ^ a >> 7);
    }

    public override string ToString() => $"{High:x16}{Low:x16}";
}
