using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Entities;

namespace Engine.Netcode;

/// <summary>A component or buffer that travels: its table, and the way to its values in a column.</summary>
public abstract class ReplicatedType(Type type)
{
    public WordLayout Layout { get; } = new(type);
    public ComponentType Component { get; } = ComponentType.Of(type);
    public bool IsBuffer { get; } = typeof(IBufferElement).IsAssignableFrom(type);

    public static ReplicatedType Of(Type type) =>
        (ReplicatedType)Activator.CreateInstance(typeof(Column<>).MakeGenericType(type))!;

    /// <summary>1 for a component.</summary>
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

/// <summary>How the record of an entity begins. Then come its components in the order of the protocol: of each the switch, if it
/// has one, the length, if it is a buffer, and the words.</summary>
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

/// <summary>Some of the protocol's types, by their places in it.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
record struct TypeSet(ulong Low, ulong High)
{
    public readonly bool Has(int index) => ((index < 64 ? Low : High) >> index & 1) != 0;

    public readonly TypeSet With(int index) =>
        index < 64 ? this with { Low = Low | 1ul << index } : this with { High = High | 1ul << index };

    public readonly Enumerator GetEnumerator() => new(new UInt128(High, Low));

    public struct Enumerator(UInt128 left)
    {
        public int Current { get; private set; }

        public bool MoveNext()
        {
            if (left == 0)
                return false;
            Current = (int)UInt128.TrailingZeroCount(left);
            left &= left - 1;
            return true;
        }
    }
}
