using System.Runtime.InteropServices;
using Engine.Entities;

namespace Engine.Netcode;

/// <summary>Turns the entities of one world into records, and records back into its entities.</summary>
public sealed class EntityRecords(World world, Protocol protocol) : IEntityNames
{
    /// <summary>The types that travel of the entities with one set of components, and their columns.</summary>
    sealed record Plan(TypeSet Types, (ReplicatedType Type, int Column)[] Parts);

    readonly Dictionary<Archetype, Plan> plans = [];
    readonly List<(int Id, Entity Entity)> sorted = new(128);
    readonly Query replicated = world.Query().All<Replicated>().IncludeDisabled();

    /// <summary>The entities by their ids, as far as this world has to find them.</summary>
    internal Dictionary<int, Entity> Known { get; } = new(256);

    public ReplicaId NameOf(Entity entity) => Replicated.NameOf(world, entity);

    public Entity Find(ReplicaId name) =>
        Known.TryGetValue(name.Id, out var entity) && NameOf(entity) == name ? entity : Entity.Null;

    /// <param name="level">0 leaves out all that belongs to the level.</param>
    public void Capture(Snapshot snapshot, NetworkTick tick, int level)
    {
        sorted.Clear();
        foreach (var row in replicated)
            if (row.Get<Replicated>() is { Name.Id: not 0 } mark && (level != 0 || mark.Kind == ReplicaKind.OfMatch))
                sorted.Add((mark.Name.Id, row.Entity));
        sorted.Sort(static (a, b) => a.Id.CompareTo(b.Id));

        snapshot.Start(tick, level);
        foreach (var (id, entity) in sorted)
        {
            snapshot.Entities.Begin(id);
            Capture(entity, snapshot.Entities);
        }
    }

    /// <summary>Appends to the record that was begun last.</summary>
    internal void Capture(Entity entity, RecordList into)
    {
        var (chunk, row) = world.Locate(entity);
        var plan = PlanOf(chunk.archetype);
        world.TryGet(entity, out Replicated mark);
        MemoryMarshal.Cast<int, RecordHead>(into.Append(RecordHead.Words))[0] = new RecordHead
        {
            Origin = mark.Origin,
            SpawnTick = mark.Name.SpawnTick,
            IsDisabled = chunk.Has<Disabled>() ? 1 : 0,
            Types = plan.Types,
        };

        foreach (var (type, column) in plan.Parts)
        {
            if (type.Component.IsEnableable)
                into.Append(1)[0] = chunk.IsEnabled(column, row) ? 1 : 0;

            var values = chunk.columns[column];
            var length = type.Length(values, row);
            if (type.IsBuffer)
                into.Append(1)[0] = length;
            for (var i = 0; i < length; i++)
                type.Layout.Capture(ref type.Value(values, row, i), into.Append(type.Layout.Words), this);
        }
    }

    /// <summary>Makes an entity what its record says: the components that it has, and the fields of them that travel.</summary>
    internal void Apply(ReadOnlySpan<int> record, Entity entity)
    {
        ref readonly var head = ref RecordHead.Of(record);
        if (world.Has<Disabled>(entity) != (head.IsDisabled != 0))
            world.SetActive(entity, head.IsDisabled == 0);
        if (PlanOf(world.Locate(entity).chunk.archetype).Types != head.Types)
            Reshape(entity, head.Types);

        var (chunk, row) = world.Locate(entity);
        var at = RecordHead.Words;
        foreach (var (type, column) in PlanOf(chunk.archetype).Parts)
        {
            if (type.Component.IsEnableable)
                chunk.SetEnabled(column, row, record[at++] != 0);

            var values = chunk.columns[column];
            var length = type.IsBuffer ? record[at++] : 1;
            if (type.IsBuffer)
                type.Resize(values, row, length);
            for (var i = 0; i < length; i++, at += type.Layout.Words)
                type.Layout.Apply(record.Slice(at, type.Layout.Words), ref type.Value(values, row, i), this);
        }
    }

    void Reshape(Entity entity, TypeSet wanted)
    {
        for (var i = 0; i < protocol.Types.Length; i++)
            if (wanted.Has(i))
                world.AddType(entity, protocol.Types[i].Component);
            else
                world.RemoveType(entity, protocol.Types[i].Component);
    }

    Plan PlanOf(Archetype archetype) =>
        plans.TryGetValue(archetype, out var plan) ? plan : plans[archetype] = NewPlan(archetype);

    Plan NewPlan(Archetype archetype)
    {
        var types = new TypeSet();
        var parts = new List<(ReplicatedType, int)>();
        foreach (var (index, type) in protocol.Types.Index())
        {
            if (archetype.ColumnOf(type.Component.Index) is not (>= 0 and var column))
                continue;
            types = types.With(index);
            parts.Add((type, column));
        }

        return new Plan(types, [.. parts]);
    }
}
