using Engine.Entities;

namespace Engine.Netcode;

/// <summary>Entities that the client's own simulation has created, and that the server has not sent yet. A replay
/// creates them again, and the server sends its own. In both cases the entity that is already shown is used, so a shot
/// appears at once and never twice. It is found by its template, its tick and the entities that it refers to.</summary>
sealed class PredictedSpawns(World world, Protocol protocol, EntityRecords records)
{
    /// <summary>By how many ticks the time of a spawn may differ in a replay or on the server.</summary>
    const int Tolerance = 8;

    /// <param name="Key">Hash of its template and the entities that it refers to.</param>
    /// <param name="IsHidden">True if the world is at a tick before the spawn, or the replay didn't create it
    /// again.</param>
    readonly record struct Spawn(Entity Entity, int Key, NetworkTick Tick, bool IsHidden = false);

    readonly List<Spawn> spawns = new(32);
    readonly List<Entity> newEntities = new(16);
    readonly RecordList scratch = new();
    readonly Query replicated = world.Query().All<Replicated>().Absent<Predicted>().IncludeDisabled();

    public void Clear()
    {
        foreach (var spawn in spawns)
            world.Destroy(spawn.Entity);
        spawns.Clear();
    }

    /// <summary>Finds the entities that a tick has created. Called after each tick.</summary>
    public void Collect(NetworkTick tick)
    {
        newEntities.Clear();
        foreach (var row in replicated)
            if (row.Get<Replicated>() is { Kind: ReplicaKind.Predicted, Name.Id: 0 })
                newEntities.Add(row.Entity);

        foreach (var entity in newEntities)
        {
            scratch.Clear();
            scratch.Begin(0);
            records.Capture(entity, scratch);
            var key = KeyOf(scratch[0]);
            var index = FindNearest(key, tick, onlyHidden: true);
            if (index < 0)
            {
                world.Add<Predicted>(entity);
                spawns.Add(new Spawn(entity, key, tick));
                continue;
            }

            world.Destroy(entity);
            records.Apply(scratch[0], spawns[index].Entity);
            spawns[index] = new Spawn(spawns[index].Entity, key, tick);
        }
    }

    /// <summary>Returns the entity that was predicted for one that the server has now sent, or null.</summary>
    public Entity Claim(ReadOnlySpan<int> record)
    {
        var index =
            spawns.Count == 0 ? -1 : FindNearest(KeyOf(record), RecordHead.Of(record).SpawnTick, onlyHidden: false);
        if (index < 0)
            return Entity.Null;

        var entity = spawns[index].Entity;
        spawns.RemoveAt(index);
        return entity;
    }

    /// <summary>Hides all entities until the replay creates them again. Those that the server would have sent by now
    /// are destroyed.</summary>
    public void GoBackTo(NetworkTick tick)
    {
        for (var i = spawns.Count - 1; i >= 0; i--)
        {
            var spawn = spawns[i];
            if (tick.TicksSince(spawn.Tick) >= Tolerance)
            {
                world.Destroy(spawn.Entity);
                spawns.RemoveAt(i);
                continue;
            }

            world.SetActive(spawn.Entity, false);
            spawns[i] = spawn with { IsHidden = true };
        }
    }

    int FindNearest(int key, NetworkTick tick, bool onlyHidden)
    {
        var nearest = -1;
        var least = Tolerance + 1;
        for (var i = 0; i < spawns.Count; i++)
        {
            var spawn = spawns[i];
            var distance = Math.Abs(spawn.Tick.TicksSince(tick));
            if (
                spawn.Key != key
                || distance >= least
                || onlyHidden && !spawn.IsHidden
                || !world.Has<Replicated>(spawn.Entity)
            )
                continue;
            nearest = i;
            least = distance;
        }

        return nearest;
    }

    int KeyOf(ReadOnlySpan<int> record)
    {
        var key = RecordHead.Of(record).Origin;
        for (var part = new RecordWalker(protocol, record); part.MoveNext(); )
        {
            var fields = part.Type.Layout.Fields;
            for (var i = 0; i < fields.Count && !part.Type.IsBuffer; i++)
                if (fields[i].Kind == FieldKind.Entity)
                    key = key * 31 + part.Words[fields[i].Word];
        }

        return key;
    }
}
