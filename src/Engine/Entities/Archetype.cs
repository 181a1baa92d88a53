using System.Runtime.CompilerServices;

namespace Engine.Entities;

/// <summary>Stores all entities with the same set of components, in chunks. Only the last chunk has free
/// rows.</summary>
sealed class Archetype
{
    const int FirstCapacity = 4,
        MaxCapacity = 1024;

    public readonly ComponentType[] Types;
    public readonly List<Chunk> Chunks = [];
    public readonly Dictionary<int, Archetype> Added = [],
        Removed = [];
    public readonly bool HasCleanup;

    /// <summary>The archetype where destroyed entities wait until their clean-up components are removed. Null until the
    /// first one is destroyed.</summary>
    public Archetype? Remains;
    readonly int[] columns;

    public Archetype(ComponentType[] types)
    {
        Types = types;
        HasCleanup = types.Any(type => type.IsCleanup);
        columns = new int[types.Length == 0 ? 0 : types.Max(type => type.Index) + 1];
        Array.Fill(columns, -1);
        for (var i = 0; i < types.Length; i++)
            columns[types[i].Index] = i;
    }

    /// <summary>Number of entities. Queries skip an archetype that has none.</summary>
    public int Count { get; private set; }

    /// <summary>Index of a component type's column, or -1.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public int ColumnOf(int type) => (uint)type < (uint)columns.Length ? columns[type] : -1;

    public bool Has(int type) => ColumnOf(type) >= 0;

    /// <summary>Returns a free row at the end. Its columns hold no values yet.</summary>
    public (Chunk chunk, int row) Allocate(Entity entity)
    {
        var chunk = Chunks.Count > 0 ? Chunks[^1] : null;
        if (chunk == null || chunk.Count == MaxCapacity)
            Chunks.Add(chunk = new Chunk(this, Chunks.Count, FirstCapacity));
        else if (chunk.Count == chunk.Capacity)
            chunk.Grow(Math.Min(chunk.Capacity * 2, MaxCapacity));
        var row = chunk.Count++;
        Count++;
        chunk.entities[row] = entity;
        return (chunk, row);
    }

    /// <summary>Frees a row whose values are already gone, and fills the gap with the last entity of the archetype.
    /// Returns the entity that moved, or null.</summary>
    public Entity Free(Chunk chunk, int row)
    {
        var last = Chunks[^1];
        var lastRow = last.Count - 1;
        var moved = Entity.Null;
        if (chunk != last || row != lastRow)
        {
            moved = last.entities[lastRow];
            chunk.entities[row] = moved;
            for (var i = 0; i < Types.Length; i++)
            {
                Types[i].Move(last.columns[i], lastRow, chunk.columns[i], row);
                if (chunk.enabled[i] != null)
                    chunk.SetEnabled(i, row, last.IsEnabled(i, lastRow));
            }
        }
        last.Count--;
        Count--;
        if (last.Count == 0 && Chunks.Count > 1)
            Chunks.RemoveAt(Chunks.Count - 1);
        return moved;
    }

    public override string ToString() => string.Join(", ", Types.Select(type => type.Type.Name));
}

/// <summary>Some entities with the same set of components. It has a column for each component type and a row for each
/// entity.</summary>
public sealed class Chunk
{
    internal readonly Archetype archetype;
    internal readonly Array[] columns;
    internal readonly ulong[]?[] enabled;
    internal readonly int index;
    internal Entity[] entities;

    internal Chunk(Archetype archetype, int index, int capacity)
    {
        this.archetype = archetype;
        this.index = index;
        entities = new Entity[capacity];
        columns = new Array[archetype.Types.Length];
        enabled = new ulong[columns.Length][];
        for (var i = 0; i < columns.Length; i++)
        {
            columns[i] = archetype.Types[i].NewColumn(capacity);
            if (archetype.Types[i].IsEnableable)
                enabled[i] = new ulong[(capacity + 63) / 64];
        }
    }

    public int Count { get; internal set; }
    internal int Capacity => entities.Length;
    public ReadOnlySpan<Entity> Entities => entities.AsSpan(0, Count);

    internal void Grow(int capacity)
    {
        Array.Resize(ref entities, capacity);
        for (var i = 0; i < columns.Length; i++)
        {
            columns[i] = archetype.Types[i].Grow(columns[i], capacity);
            if (enabled[i] != null)
                Array.Resize(ref enabled[i], (capacity + 63) / 64);
        }
    }

    public bool Has<T>() => archetype.Has(TypeOf<T>.Index);

    /// <summary>The column of a component type. It is empty when these entities lack the component.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Span<T> Span<T>()
        where T : IComponent
    {
        var column = archetype.ColumnOf(TypeOf<T>.Index);
        return column < 0 ? default : Unsafe.As<T[]>(columns[column]).AsSpan(0, Count);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal ref T Ref<T>(int row)
    {
        var column = archetype.ColumnOf(TypeOf<T>.Index);
        if (column < 0)
            Missing<T>(row);
        return ref Unsafe.As<T[]>(columns[column])[row];
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public DynamicBuffer<T> Buffer<T>(int row)
        where T : IBufferElement
    {
        var column = archetype.ColumnOf(TypeOf<T>.Index);
        return column < 0 ? default : new DynamicBuffer<T>(Unsafe.As<BufferData<T>[]>(columns[column])[row]);
    }

    internal bool IsEnabled(int column, int row) => enabled[column] is not { } bits || (bits[row >> 6] >> row & 1) != 0;

    internal void SetEnabled(int column, int row, bool on)
    {
        var bits =
            enabled[column] ?? throw new InvalidOperationException($"{archetype.Types[column]} can't be switched off.");
        if (on)
            bits[row >> 6] |= 1ul << row;
        else
            bits[row >> 6] &= ~(1ul << row);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    void Missing<T>(int row) =>
        throw new InvalidOperationException($"Entity {entities[row]} has no {typeof(T).Name}. It has: {archetype}.");
}
