using Engine.Entities;

namespace Engine.Netcode;

/// <summary>What entities had of the components that are marked <see cref="RollsBackAttribute"/>, at the end of each recent tick of a
/// snapshot.</summary>
sealed class LocalHistory(World world, Protocol protocol)
{
    const int Ticks = 64;

    /// <summary>Room that each saved buffer has from the start, so that they do not grow one by one in the middle of play.</summary>
    const int UsualElements = 4;

    /// <summary>Of one entity: a column for each marked type that it has, with a row for each tick.</summary>
    sealed class Past(int types)
    {
        public readonly NetworkTick[] Saved = new NetworkTick[Ticks];
        public readonly Array?[] Columns = new Array?[types];
    }

    readonly Dictionary<Archetype, (int Type, int Column)[]> plans = [];
    readonly Dictionary<Entity, Past> pasts = [];
    readonly Stack<Past> unused = [];

    public void Save(Entity entity, NetworkTick tick)
    {
        var (chunk, row) = world.Locate(entity);
        var plan = PlanOf(chunk.archetype);
        if (plan.Length == 0)
            return;
        if (!pasts.TryGetValue(entity, out var past))
            pasts[entity] = past = unused.TryPop(out var free) ? free : new Past(protocol.RolledBack.Length);

        var slot = (int)(tick.Index % Ticks);
        past.Saved[slot] = tick;
        foreach (var (type, column) in plan)
            protocol
                .RolledBack[type]
                .Copy(chunk.columns[column], row, past.Columns[type] ??= NewColumn(protocol.RolledBack[type]), slot);
    }

    /// <summary>An entity that was not here at that tick stays as it is.</summary>
    public void Restore(Entity entity, NetworkTick tick)
    {
        var slot = (int)(tick.Index % Ticks);
        if (!pasts.TryGetValue(entity, out var past) || past.Saved[slot] != tick)
            return;

        var (chunk, row) = world.Locate(entity);
        foreach (var (type, column) in PlanOf(chunk.archetype))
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
            type.Reserve(column, row, UsualElements);
        }

        return column;
    }

    (int Type, int Column)[] PlanOf(Archetype archetype) =>
        plans.TryGetValue(archetype, out var plan) ? plan : plans[archetype] = NewPlan(archetype);

    (int Type, int Column)[] NewPlan(Archetype archetype) =>
        [
            .. protocol
                .RolledBack.Select((type, index) => (Type: index, Column: archetype.ColumnOf(type.Index)))
                .Where(part => part.Column >= 0),
        ];
}
