using Engine.Entities;

namespace Engine.Netcode;

/// <summary>Stores the components marked <see cref="RollsBackAttribute"/> of all entities, for the recent ticks that a
/// snapshot may set the world back to.</summary>
sealed class LocalHistory(World world, Protocol protocol)
{
    const int Ticks = RollsBackAttribute.Ticks;

    /// <summary>The room that each saved buffer has from the start, so that buffers don't grow during play.</summary>
    const int InitialCapacity = 4;

    /// <summary>The saved data of an entity: a column for each marked type that it has, with a row for each
    /// tick.</summary>
    sealed class Past(int types)
    {
        public readonly NetworkTick[] Saved = new NetworkTick[Ticks];
        public readonly Array?[] Columns = new Array?[types];
    }

    readonly Dictionary<Archetype, (int Type, int Column)[]> columnsByArchetype = [];
    readonly Dictionary<Entity, Past> pasts = [];
    readonly Stack<Past> unused = [];

    public void Save(Entity entity, NetworkTick tick)
    {
        var (chunk, row) = world.Locate(entity);
        var columns = ColumnsOf(chunk.archetype);
        if (columns.Length == 0)
            return;
        if (!pasts.TryGetValue(entity, out var past))
            pasts[entity] = past = unused.TryPop(out var free) ? free : new Past(protocol.RolledBack.Length);

        var slot = (int)(tick.Index % Ticks);
        past.Saved[slot] = tick;
        foreach (var (type, column) in columns)
            protocol
                .RolledBack[type]
                .Copy(chunk.columns[column], row, past.Columns[type] ??= NewColumn(protocol.RolledBack[type]), slot);
    }

    /// <summary>Restores the marked components of an entity. If it didn't exist at that tick, it stays as it
    /// is.</summary>
    public void Restore(Entity entity, NetworkTick tick)
    {
        var slot = (int)(tick.Index % Ticks);
        if (!pasts.TryGetValue(entity, out var past) || past.Saved[slot] != tick)
            return;

        var (chunk, row) = world.Locate(entity);
        foreach (var (type, column) in ColumnsOf(chunk.archetype))
            if (past.Columns[type] is { } values)
                protocol.RolledBack[type].Copy(values, slot, chunk.columns[column], row);
    }

    public void Forget(Entity entity)
    {
        if (!pasts.Remove(entity, out var past))
            return;
        Array.Clear(past.Saved);
        unused.Push(past);
    }

    Array NewColumn(ComponentType type)
    {
        var column = type.NewColumn(Ticks);
        for (var row = 0; row < Ticks; row++)
        {
            type.Start(world, column, row);
            type.Reserve(column, row, InitialCapacity);
        }

        return column;
    }

    (int Type, int Column)[] ColumnsOf(Archetype archetype) =>
        columnsByArchetype.TryGetValue(archetype, out var columns)
            ? columns
            : columnsByArchetype[archetype] = FindColumns(archetype);

    (int Type, int Column)[] FindColumns(Archetype archetype) =>
        [
            .. protocol
                .RolledBack.Select((type, index) => (Type: index, Column: archetype.ColumnOf(type.Index)))
                .Where(part => part.Column >= 0),
        ];
}
