using Engine.Entities;

namespace Engine.Netcode;

/// <summary>The entities that a client's own rules have made and the server has not yet named. A replay makes them again, and the server
/// sends its own: both take over the entity that is already shown, found by its template, its tick and the entities that it names.
/// So a shot flies at once and never shows twice.</summary>
sealed class PredictedSpawns(World world, Protocol protocol, EntityRecords records)
{
    /// <summary>Ticks by which the same spawn may come earlier or later in a replay or on the server.</summary>
    const int Tolerance = 8;

    /// <param name="Key">Its template and the entities that it names.</param>
    /// <param name="IsHidden">The world is at a tick before its spawn, or the spawn did not happen again.</param>
    readonly record struct Spawn(Entity Entity, int Key, NetworkTick Tick, bool IsHidden = false);

    readonly List<Spawn> spawns = new(32);
    readonly List<Entity> fresh = new(16);
    readonly RecordList scratch = new();
    readonly Query replicated = world.Query().All<Replicated>().Absent<Predicted>().IncludeDisabled();

    public void Clear()
    {
        foreach (var spawn in spawns)
            world.Destroy(spawn.Entity);
        spawns.Clear();
    }

    /// <summary>After a tick: looks at what it has made.</summary>
    public void Collect(NetworkTick tick)
    {
        fresh.Clear();
        foreach (var row in replicated)
            if (row.Get<Replicated>() is { Kind: ReplicaKind.Predicted, Name.Id: 0 })
                fresh.Add(row.Entity);

        foreach (var entity in fresh)
        {
            scratch.Clear();
            scratch.Begin(0);
            records.Capture(entity, scratch);
            var key = KeyOf(scratch[0]);
            var index = Nearest(key, tick, onlyHidden: true);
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

    /// <summary>The entity that stood in for one that the server has sent, or null.</summary>
    public Entity Claim(ReadOnlySpan<int> record)
    {
        var index = spawns.Count == 0 ? -1 : Nearest(KeyOf(record), RecordHead.Of(record).SpawnTick, onlyHidden: false);
        if (index < 0)
            return Entity.Null;

        var entity = spawns[index].Entity;
        spawns.RemoveAt(index);
        return entity;
    }

    /// <summary>Hides all, until the replay makes them again, and gives up those that the server would have sent by now.</summary>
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

    int Nearest(int key, NetworkTick tick, bool onlyHidden)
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
