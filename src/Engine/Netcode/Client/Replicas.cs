using Engine.Entities;
using Engine.Scenes;

namespace Engine.Netcode;

/// <summary>A client's copies of the server's entities: makes them, sets them to snapshots and takes them away.</summary>
sealed class Replicas(World world, Protocol protocol, EntityRecords records, CommandLog commands)
{
    readonly Dictionary<int, Entity> known = records.Known;
    readonly LocalHistory history = new(world, protocol);
    readonly PredictedSpawns spawns = new(world, protocol, records);
    readonly Query templates = world.Query<Replicated, Template>();
    readonly Query placed = world.Query().All<PrePlacedIndex>().IncludeDisabled();
    readonly Query predicted = world.Query().All<Predicted, Replicated>().IncludeDisabled();

    /// <summary>The level whose entities are known; 0 for none.</summary>
    public int Level { get; private set; }

    /// <summary>With another level, or none, all that belonged to the last one goes.</summary>
    public void Enter(int level)
    {
        if (level == Level)
            return;

        Level = level;
        spawns.Clear();
        foreach (var (id, entity) in known)
            if (!world.TryGet(entity, out Replicated mark) || mark.Kind != ReplicaKind.OfMatch)
                Forget(id, entity);

        if (level != 0)
            foreach (var row in placed)
                known[ReplicaId.Placed(row.Get<PrePlacedIndex>().Value).Id] = row.Entity;
    }

    /// <summary>Takes away all that the server has spawned. The level stays as it is.</summary>
    public void Clear()
    {
        Enter(0);
        foreach (var (id, entity) in known)
            Forget(id, entity);
    }

    /// <summary>Sets the world to a snapshot. Returns what is wrong with that, or null.</summary>
    public string? Apply(Snapshot snapshot, int ownId)
    {
        var entities = snapshot.Entities;
        DestroyMissing(snapshot);

        // All must be there before any is written, since they name each other.
        for (var i = 0; i < entities.Count; i++)
            if (!TryProvide(entities.IdAt(i), entities[i]))
                return "an entity of a template or level that is not known here";
        spawns.GoBackTo(snapshot.Tick);

        for (var i = 0; i < entities.Count; i++)
        {
            var entity = known[entities.IdAt(i)];
            if (!world.Exists(entity))
                continue;

            world.Add<Predicted>(entity);
            history.Restore(entity, snapshot.Tick);
            records.Apply(entities[i], entity);
            if (world.Has<OwnedLocally>(entity) && world.TryGet(entity, out NetworkOwner owner))
                world.SetEnabled<OwnedLocally>(entity, owner.NetworkId == ownId);
        }

        for (var i = 0; i < snapshot.Commands.Count; i++)
            commands.Apply(snapshot.Commands[i], world, known.GetValueOrDefault(snapshot.Commands.IdAt(i)));
        return null;
    }

    /// <summary>After each tick, new or replayed.</summary>
    public void NoteTick(NetworkTick tick, bool mayGoBackToIt)
    {
        spawns.Collect(tick);
        if (!mayGoBackToIt)
            return;
        foreach (var row in predicted)
            history.Save(row.Entity, tick);
    }

    void DestroyMissing(Snapshot snapshot)
    {
        foreach (var (id, entity) in known)
        {
            // Of the level, only a snapshot of it can tell, and only about what travels.
            var isTold = id > 0 || snapshot.Level != 0 && world.Has<Replicated>(entity);
            if (!isTold || !snapshot.Entities.Find(id).IsEmpty)
                continue;
            world.Destroy(entity);
            Forget(id, entity);
        }
    }

    void Forget(int id, Entity entity)
    {
        if (id > 0)
            world.Destroy(entity);
        history.Forget(entity);
        known.Remove(id);
    }

    bool TryProvide(int id, ReadOnlySpan<int> record)
    {
        if (id < 0)
            return known.ContainsKey(id);
        if (known.TryGetValue(id, out var entity) && world.Has<Replicated>(entity))
            return true;

        ref readonly var head = ref RecordHead.Of(record);
        history.Forget(entity);
        entity = spawns.Claim(record);
        if (entity.IsNull && TemplateOf(head.Origin) is { IsNull: false } template)
            entity = world.Instantiate(template);
        if (entity.IsNull)
            return false;

        world.Get<Replicated>(entity).Name = new ReplicaId(id, head.SpawnTick);
        known[id] = entity;
        return true;
    }

    Entity TemplateOf(int origin)
    {
        foreach (var row in templates)
            if (row.Get<Replicated>().Origin == origin)
                return row.Entity;
        return Entity.Null;
    }
}
