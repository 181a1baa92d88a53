/*
 * Compares a query over the chunks of a world with the same arithmetic over plain arrays. Filled
 * creates the entities and Arrays creates matching arrays of the same size, both before the
 * measurement, so that only the loops are timed. Both loops add speed times drag to the positions
 * in place; the positions keep growing from run to run, but the amount of work stays the same.
 */
using System.Numerics;
using Engine.Entities;

namespace Pexa.Bench;

static class EntityRows
{
    /// <summary>
    /// The label of the row repeats this number as text, so change both together.
    /// </summary>
    const int Count = 100_000;

    struct Position : IComponent
    {
        public Vector3 Value;
    }

    struct Speed : IComponent
    {
        public Vector3 Value;
    }

    struct Drag : IComponent
    {
        public float Value;
    }

    static World Filled()
    {
        var world = new World("Bench");
        for (var i = 0; i < Count; i++)
        {
            var entity = world.Create(new Position());
            // Every entity ends up with the same three components, so the query finds all of them.
            world.Add(entity, new Speed { Value = new Vector3(i, 1, 2) });
            world.Add(entity, new Drag { Value = 0.5f });
        }
        return world;
    }

    /// <summary>Reads two components and writes one.</summary>
    static (Position[] positions, Speed[] speeds, Drag[] drags) Arrays() =>
        (
            new Position[Count],
            Enumerable.Repeat(new Speed { Value = Vector3.One }, Count).ToArray(),
            Enumerable.Repeat(new Drag { Value = 0.5f }, Count).ToArray()
        );

    /// <summary>
    /// The loop follows the length of the positions, so the other two arrays must be at least as
    /// long.
    /// </summary>
    static void Plain(Position[] positions, Speed[] speeds, Drag[] drags)
    {
        for (var i = 0; i < positions.Length; i++)
            positions[i].Value += speeds[i].Value * drags[i].Value;
    }

    [Row]
    static void Query(Measure measure)
    {
        var query = Filled().Query<Position, Speed, Drag>();
        var (positions, speeds, drags) = Arrays();
        measure.Compare(
            "a query over 100,000 entities",
            1,
            () =>
            {
                // The spans of a chunk run in parallel: index i is the same entity in all three.
                foreach (var chunk in query.Chunks)
                {
                    var position = chunk.Span<Position>();
                    var speed = chunk.Span<Speed>();
                    var drag = chunk.Span<Drag>();
                    for (var i = 0; i < position.Length; i++)
                        position[i].Value += speed[i].Value * drag[i].Value;
                }
            },
            "plain arrays",
            () => Plain(positions, speeds, drags),
            1.3
        );
    }
}
