using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Entities;

namespace Engine.Netcode;

/// <summary>A replicated component or buffer type. It gives access to the layout and to the values in a
/// column.</summary>
public abstract class ReplicatedType(Type type)
{
    public WordLayout Layout { get; } = new(type);
    public ComponentType Component { get; } = ComponentType.Of(type);
    public bool IsBuffer { get; } = typeof(IBufferElement).IsAssignableFrom(type);

    public static ReplicatedType Of(Type type) =>
        (ReplicatedType)Activator.CreateInstance(typeof(Column<>).MakeGenericType(type))!;

    /// <summary>Number of elements of a buffer; 1 for a component.</summary>
    internal abstract int Length(Array column, int row);
    internal abstract void Resize(Array column, int row, int length);
    internal abstract ref byte Value(Array column, int row, int element);

    sealed class Column<T>() : ReplicatedType(typeof(T))
    {
        internal override int Length(Array column, int row) => IsBuffer ? Buffer(column, row).Count : 1;

        internal override void Resize(Array column, int row, int length) =>
            new DynamicBuffer<T>(Buffer(column, row)).Resize(length);

        internal override ref byte Value(Array column, int row, int element) =>
            ref Unsafe.As<T, byte>(
                ref IsBuffer ? ref Buffer(column, row).Items[element] : ref Unsafe.As<T[]>(column)[row]
            );

        static BufferData<T> Buffer(Array column, int row) => Unsafe.As<BufferData<T>[]>(column)[row];
    }
}

/// <summary>The beginning of an entity's record. Its components follow in the order of the protocol. Each consists of a
/// word that says whether it is switched on, if it can be switched off, then the length, if it is a buffer, and then
/// the values.</summary>
[StructLayout(LayoutKind.Sequential)]
record struct RecordHead
{
    public const int MaxTypes = 128;
    public const int Words = 7;

    public int Origin;
    public NetworkTick SpawnTick;
    public int IsDisabled;
    public TypeSet Types;

    public static ref readonly RecordHead Of(ReadOnlySpan<int> record) =>
        ref MemoryMarshal.Cast<int, RecordHead>(record)[0];
}

/// <summary>A set of the protocol's types, as a bit for each index.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
record struct TypeSet(ulong Low, ulong High)
{
    public readonly bool Has(int index) => ((index < 64 ? Low : High) >> index & 1) != 0;

    public readonly TypeSet With(int index) =>
        index < 64 ? this with { Low = Low | 1ul << index } : this with { High = High | 1ul << index };

    public readonly Enumerator GetEnumerator() => new(new UInt128(High, Low));

    public struct Enumerator(UInt128 remaining)
    {
        public int Current { get; private set; }

        public bool MoveNext()
        {
            if (remaining == 0)
                return false;
            Current = (int)UInt128.TrailingZeroCount(remaining);
            remaining &= remaining - 1;
            return true;
        }
    }
}
