/*
 * Copies replicated state between the world and flat lists of ints. A record is a head followed by
 * the entity's replicated types in protocol order: an enabled flag if the type can be switched
 * off, a length if it is a buffer, then the words of the elements. Capture writes this layout and
 * Apply reads it back, so a change to one has to be matched in the other. Both take the columns
 * from a plan that is built once for an archetype and then cached.
 */
using System.Runtime.InteropServices;
using Engine.Entities;

namespace Engine.Netcode;

/// <summary>Converts the entities of a world to records, and records back to entities.</summary>
public sealed class EntityRecords(World world, Protocol protocol) : IEntityNames
{
    /// <summary>The replicated types in a set of components, and their columns.</summary>
    sealed record Plan(TypeSet Types, (ReplicatedType Type, int Column)[] Parts);

    readonly Dictionary<Archetype, Plan> plansByArchetype = [];
    readonly List<(int Id, Entity Entity)> sorted = new(128);
    readonly Query replicated = world.Query().All<Replicated>().IncludeDisabled();

    /// <summary>The entities by their ids. On a client these are all; on the server, those that it has
    /// spawned.</summary>
    internal Dictionary<int, Entity> Known { get; } = new(256);

    public ReplicaId NameOf(Entity entity) => Replicated.NameOf(world, entity);

    /// <summary>
    /// The id alone is not enough: the entity known by it must also bear the whole name, otherwise
    /// the result is Entity.Null.
    /// </summary>
    public Entity Find(ReplicaId name) =>
        Known.TryGetValue(name.Id, out var entity) && NameOf(entity) == name ? entity : Entity.Null;

    /// <param name="level">The level of the snapshot. 0 leaves out all entities of the level.</param>
    public void Capture(Snapshot snapshot, NetworkTick tick, int level)
    {
        sorted.Clear();
        foreach (var row in replicated)
            if (
                row.Get<Replicated>() is { Name.Id: not 0 } replica
                && (level != 0 || replica.Kind == ReplicaKind.OfMatch)
            )
                sorted.Add((replica.Name.Id, row.Entity));
        // Puts the records in ascending order of id, whatever order the query yields.
        sorted.Sort(static (a, b) => a.Id.CompareTo(b.Id));

        snapshot.Start(tick, level);
        foreach (var (id, entity) in sorted)
        {
            snapshot.Entities.Begin(id);
            Capture(entity, snapshot.Entities);
        }
    }

    /// <summary>Appends an entity to the record that was begun last.</summary>
    internal void Capture(Entity entity, RecordList list)
    {
        var (chunk, row) = world.Locate(entity);
        var plan = PlanOf(chunk.archetype);
        world.TryGet(entity, out Replicated replica);
        MemoryMarshal.Cast<int, RecordHead>(list.Append(RecordHead.Words))[0] = new RecordHead
        {
            Origin = replica.Origin,
            SpawnTick = replica.Name.SpawnTick,
            IsDisabled = chunk.Has<Disabled>() ? 1 : 0,
            Types = plan.Types,
        };

        // An enableable buffer with two elements of 3 words adds 1 + 1 + 2 × 3 = 8 ints.
        foreach (var (type, column) in plan.Parts)
        {
            if (type.Component.IsEnableable)
                list.Append(1)[0] = chunk.IsEnabled(column, row) ? 1 : 0;

            var values = chunk.columns[column];
            // Apply assumes one element for a type that is not a buffer, as no length is stored
            // for it.
            var length = type.Length(values, row);
            if (type.IsBuffer)
                list.Append(1)[0] = length;
            for (var i = 0; i < length; i++)
                type.Layout.Capture(ref type.Value(values, row, i), list.Append(type.Layout.Words), this);
        }
    }

    /// <summary>Changes an entity to what its record says: its components, and their replicated fields.</summary>
    internal void Apply(ReadOnlySpan<int> record, Entity entity)
    {
        ref readonly var head = ref RecordHead.Of(record);
        if (world.Has<Disabled>(entity) != (head.IsDisabled != 0))
            world.SetActive(entity, head.IsDisabled == 0);
        // Compares replicated types only, so the entity's other components stay as they are.
        if (PlanOf(world.Locate(entity).chunk.archetype).Types != head.Types)
            ChangeComponents(entity, head.Types);

        // Located again, because a change of components moves the entity to another archetype and
        // leaves the earlier place stale. The plan now has the same types as the head, which keeps
        // the offset in step with the record.
        var (chunk, row) = world.Locate(entity);
        var offset = RecordHead.Words;
        foreach (var (type, column) in PlanOf(chunk.archetype).Parts)
        {
            if (type.Component.IsEnableable)
                chunk.SetEnabled(column, row, record[offset++] != 0);

            var values = chunk.columns[column];
            var length = type.IsBuffer ? record[offset++] : 1;
            if (type.IsBuffer)
                type.Resize(values, row, length);
            for (var i = 0; i < length; i++, offset += type.Layout.Words)
                type.Layout.Apply(record.Slice(offset, type.Layout.Words), ref type.Value(values, row, i), this);
        }
    }

    void ChangeComponents(Entity entity, TypeSet wanted)
    {
        // Bit i of the set stands for protocol.Types[i], so writer and reader need the same order
        // of types. AddType is also called for types that the entity already has, and RemoveType
        // for those it lacks.
        for (var i = 0; i < protocol.Types.Length; i++)
            if (wanted.Has(i))
                world.AddType(entity, protocol.Types[i].Component);
            else
                world.RemoveType(entity, protocol.Types[i].Component);
    }

    Plan PlanOf(Archetype archetype) =>
        plansByArchetype.TryGetValue(archetype, out var plan) ? plan : plansByArchetype[archetype] = NewPlan(archetype);

    Plan NewPlan(Archetype archetype)
    {
        var types = new TypeSet();
        var parts = new List<(ReplicatedType, int)>();
        foreach (var (index, type) in protocol.Types.Index())
        {
            // A type without a column is left out of the set and the parts: of types 0, 1 and 2,
            // an archetype with 0 and 2 gets the set {0, 2} and two parts.
            if (archetype.ColumnOf(type.Component.Index) is not (>= 0 and var column))
                continue;
            types = types.With(index);
            parts.Add((type, column));
        }

        return new Plan(types, [.. parts]);
    }
}
