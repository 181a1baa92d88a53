/*
 * Reduces a world to one number, or lists where two snapshots disagree. For the number, the
 * replicated components of an entity are captured as words and hashed, and the hashes are added
 * up, first per entity and then for the world. Adding makes the order of chunks, rows and
 * components irrelevant. Differences works on records instead, and moves two walkers through them
 * in step.
 */
using System.Collections.Concurrent;
using Engine.Entities;
using Engine.Transforms;

namespace Engine.Netcode;

/// <summary>Compares the replicated state of worlds, on the same machine or on different ones.</summary>
public static class StateChecksum
{
    static readonly ConcurrentDictionary<ComponentType, ReplicatedType?> Types = [];

    /// <summary>Computes a checksum, which is equal for two matches with the same result. Entities that only have a
    /// transform are scenery, and are left out.</summary>
    public static ulong Of(World world)
    {
        var names = new Names(world);
        var sum = 0ul;
        foreach (var chunk in world.Query().IncludeDisabled().Build().Chunks)
        {
            var types = chunk.Chunk.archetype.Types.Select(ReplicatedTypeOf).OfType<ReplicatedType>().ToArray();
            // All is also true for an empty array, so entities without any replicated type are
            // skipped here too.
            if (types.All(type => type.Layout.Type == typeof(LocalTransform)))
                continue;

            for (var row = 0; row < chunk.Count; row++)
            {
                var entityHash = 0ul;
                foreach (var type in types)
                    entityHash += Of(chunk.Chunk, row, type, names);
                // Mixing ties the components of an entity together. With plain sums, two entities
                // that swapped the values of one component would go unnoticed.
                sum += Mix(entityHash, 1);
            }
        }

        return sum;
    }

    /// <summary>Lists all fields in which the entities of two snapshots differ, by name and with both values.</summary>
    public static List<(int Id, string Field, string Values)> Differences(
        Protocol protocol,
        Snapshot first,
        Snapshot second
    )
    {
        var found = new List<(int, string, string)>();
        for (var i = 0; i < first.Entities.Count; i++)
        {
            var id = first.Entities.IdAt(i);
            if (!EntityBaseline.HasSameHead(first.Entities[i], second.Entities.Find(id)))
            {
                found.Add((id, "components", "others, or none"));
                continue;
            }

            // Equal heads mean equal sets of types, so both walkers are at the same type after
            // each step.
            var left = new RecordWalker(protocol, first.Entities[i]);
            var right = new RecordWalker(protocol, second.Entities.Find(id));
            while (left.MoveNext() && right.MoveNext())
                AddDifferences(id, left, right, found);
        }

        return found;
    }

    static void AddDifferences(int id, in RecordWalker left, in RecordWalker right, List<(int, string, string)> found)
    {
        var layout = left.Type.Layout;
        // One entry covers the whole component here, as elements can't be paired by index. A
        // buffer without a switch that grows from 3 to 4 elements gives "3 on 0 / 4 on 0".
        if (left.Length != right.Length || left.IsOn != right.IsOn)
        {
            found.Add((id, layout.Type.Name, $"{left.Length} on {left.IsOn} / {right.Length} on {right.IsOn}"));
            return;
        }

        for (var i = 0; i < left.Length; i++)
            foreach (var field in layout.Fields)
                if (WordLayout.Differs(field, left[i], right[i]))
                    found.Add(
                        (id, $"{layout.Type.Name}.{field.Name}", $"{Text(field, left[i])} / {Text(field, right[i])}")
                    );
    }

    /// <summary>
    /// A float is stored as its bits, so the word 1065353216 is shown as 1.
    /// </summary>
    static string Text(WordField field, ReadOnlySpan<int> words) =>
        string.Join(
            ' ',
            words
                .Slice(field.Word, field.Words)
                .ToArray()
                .Select(word => field.Kind == FieldKind.Float ? $"{BitConverter.Int32BitsToSingle(word)}" : $"{word}")
        );

    static ReplicatedType? ReplicatedTypeOf(ComponentType component) =>
        Types.GetOrAdd(
            component,
            static type =>
                type.Type.IsDefined(typeof(SyncAttribute), false) && !type.Type.IsAssignableTo(typeof(ICommand))
                    ? ReplicatedType.Of(type.Type)
                    : null
        );

    static ulong Of(Chunk chunk, int row, ReplicatedType type, Names names)
    {
        var column = chunk.archetype.ColumnOf(type.Component.Index);
        // Starting with the type's name and its switch keeps equal words in different types apart,
        // and lets an empty buffer count.
        var hash = Mix(Hash128.Of(type.Layout.Type.Name).Low, chunk.IsEnabled(column, row) ? 1u : 0);
        Span<int> words = stackalloc int[type.Layout.Words];
        for (var i = 0; i < type.Length(chunk.columns[column], row); i++)
        {
            type.Layout.Capture(ref type.Value(chunk.columns[column], row, i), words, names);
            foreach (var word in words)
                hash = Mix(hash, (uint)word);
        }

        return hash;
    }

    /// <summary>
    /// The shift binds more tightly than ^, so it applies to the old hash alone. It brings high
    /// bits down, which a multiplication can't do. Unlike the sums above, this depends on the order
    /// of the values.
    /// </summary>
    static ulong Mix(ulong hash, ulong value) => (hash ^ value) * 1099511628211 ^ hash >> 31;

    /// <summary>
    /// An Entity only has meaning within its own world, so references are hashed by their replica
    /// ids, which agree between machines.
    /// </summary>
    sealed class Names(World world) : IEntityNames
    {
        public ReplicaId NameOf(Entity entity) => Replicated.NameOf(world, entity);

        public Entity Find(ReplicaId name) => Entity.Null;
    }
}
