using Engine.Entities;
using Engine.Scenes;

namespace Engine.Netcode;

/// <summary>The client's copies of the server's entities. It creates them, updates them from snapshots, and destroys
/// them.</summary>
sealed class Replicas(World world, Protocol protocol, EntityRecords records, CommandLog commands)
{
    readonly Dictionary<int, Entity> entitiesById = records.Known;
    readonly LocalHistory history = new(world, protocol);
    readonly PredictedSpawns spawns = new(world, protocol, records);
    readonly Query templates = world.Query<Replicated, Template>();
    readonly Query prePlaced = world.Query().All<PrePlacedIndex>().IncludeDisabled();
    readonly Query predicted = world.Query().All<Predicted, Replicated>().IncludeDisabled();

    /// <summary>The level whose entities are registered; 0 for none.</summary>
    public int Level { get; private set; }

    /// <summary>Changes the level, or leaves it with 0. Entities that the server spawned for the last level are
    /// destroyed.</summary>
    public void Enter(int level)
    {
        if (level == Level)
            return;

        Level = level;
        spawns.Clear();
        foreach (var (id, entity) in entitiesById)
            if (!world.TryGet(entity, out Replicated replicated) || replicated.Kind != ReplicaKind.OfMatch)
                Forget(id, entity);

        if (level != 0)
            foreach (var row in prePlaced)
                entitiesById[ReplicaId.Placed(row.Get<PrePlacedIndex>().Value).Id] = row.Entity;
    }

    /// <summary>Destroys all entities that the server has spawned. Those that are part of the level's scene
    /// stay.</summary>
    public void Clear()
    {
        Enter(0);
        foreach (var (id, entity) in entitiesById)
            Forget(id, entity);
    }

    /// <summary>Sets the world to a snapshot. Returns a message if that is impossible, otherwise null.</summary>
    public string? Apply(Snapshot snapshot, int ownId)
    {
        var entities = snapshot.Entities;
        DestroyMissing(snapshot);

        // All entities must exist before any is updated, since they refer to each other.
        for (var i = 0; i < entities.Count; i++)
            if (!TryCreate(entities.IdAt(i), entities[i]))
                return "an entity of a template or level that is not known here";
        spawns.GoBackTo(snapshot.Tick);

        for (var i = 0; i < entities.Count; i++)
        {
            var entity = entitiesById[entities.IdAt(i)];
            if (!world.Exists(entity))
                continue;

            world.Add<Predicted>(entity);
            history.Restore(entity, snapshot.Tick);
            records.Apply(entities[i], entity);
            if (world.Has<OwnedLocally>(entity) && world.TryGet(entity, out NetworkOwner owner))
                world.SetEnabled<OwnedLocally>(entity, owner.NetworkId == ownId);
        }

        for (var i = 0; i < snapshot.Commands.Count; i++)
            commands.Apply(snapshot.Commands[i], world, entitiesById.GetValueOrDefault(snapshot.Commands.IdAt(i)));
        return null;
    }

    /// <summary>Called after each tick, new or replayed.</summary>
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
        foreach (var (id, entity) in entitiesById)
        {
            // Entities of the level can only be missing in a snapshot of the level, and only if they are replicated.
            var isInSnapshot = id > 0 || snapshot.Level != 0 && world.Has<Replicated>(entity);
            if (!isInSnapshot || !snapshot.Entities.Find(id).IsEmpty)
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
        entitiesById.Remove(id);
    }

    bool TryCreate(int id, ReadOnlySpan<int> record)
    {
        if (id < 0)
            return entitiesById.ContainsKey(id);
        if (entitiesById.TryGetValue(id, out var entity) && world.Has<Replicated>(entity))
            return true;

        ref readonly var head = ref RecordHead.Of(record);
        history.Forget(entity);
        entity = spawns.Claim(record);
        if (entity.IsNull && TemplateOf(head.Origin) is { IsNull: false } template)
            entity = world.Instantiate(template);
        if (entity.IsNull)
            return false;

        world.Get<Replicated>(entity).Name = new ReplicaId(id, head.SpawnTick);
        entitiesById[id] = entity;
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
