/*
 * Exercises an entity world and its systems through their public calls and compares the outcome
 * with values that the tests work out themselves. `EntityTests` covers storage, queries, recorded
 * commands, linked copies and clean-up components. Its tests share no world, since xUnit builds a
 * new instance of the class for each one. `Systems` updates a world by hand while small nested
 * systems write their names into a static list, and the order of that list is what it checks.
 */
using Engine.Entities;

namespace Engine.Tests;

public class EntityTests
{
    struct Health : IComponent
    {
        public int Value;
    }

    /// <summary>
    /// Holds no data, but can be switched off while it stays on the entity, so a query can tell
    /// missing, on and off apart.
    /// </summary>
    struct Stunned : IComponent, IEnableable;

    struct Follows : IComponent
    {
        public Entity Target;
    }

    struct Trace : IComponent, ICleanup
    {
        public int Value;
    }

    struct Item(Entity value) : IBufferElement
    {
        public Entity Value = value;
    }

    sealed class Handle : IComponent, IDisposable
    {
        public bool Disposed;

        public void Dispose() => Disposed = true;
    }

    readonly World world = new("Test");

    [Fact]
    public void An_entity_keeps_its_values_while_others_come_go_and_change_shape()
    {
        // The model that the world is checked against: from an entity to the value it was created
        // with. A destroyed entity leaves it at once, so both must end up with the same entities.
        var kept = new Dictionary<Entity, int>();
        var random = new Random(7);
        for (var i = 0; i < 5000; i++)
        {
            var entity = world.Create(new Health { Value = i });
            // Multiples of 3 gain a component and multiples of 5 a buffer, so entity 15 has both
            // and entity 1 has neither. Destroying entities of such different shapes must not mix
            // up the values of the rest.
            if (i % 3 == 0)
                world.Add<Stunned>(entity);
            if (i % 5 == 0)
                world.AddBuffer<Item>(entity).Add(new Item(entity));
            kept[entity] = i;
            if (random.Next(3) != 0)
                continue;
            var victim = kept.Keys.ElementAt(random.Next(kept.Count));
            world.Destroy(victim);
            kept.Remove(victim);
            Assert.False(world.Exists(victim));
        }
        Assert.Equal(kept.Count, world.Query<Health>().Count);
        foreach (var row in world.Query<Health>())
        {
            Assert.Equal(kept[row.Entity], row.Get<Health>().Value);
            // Rows without this buffer come by as well and must yield no items.
            foreach (var item in row.Buffer<Item>())
                Assert.Equal(row.Entity, item.Value);
        }
    }

    [Fact]
    public void Queries_follow_switches_disabled_entities_and_templates()
    {
        var plain = world.Create(new Health());
        var stunned = world.Create(new Health());
        world.Add<Stunned>(stunned);
        var awake = world.Create(new Health());
        world.Add<Stunned>(awake);
        world.SetEnabled<Stunned>(awake, false);
        var hidden = world.Create(new Health());
        world.SetActive(hidden, false);
        var template = world.Create(new Health());
        world.Add<Template>(template);

        Assert.Equal([plain, stunned, awake], Found(world.Query<Health>()));
        Assert.Equal([stunned], Found(world.Query().All<Health, Stunned>()));
        // A component that is switched off counts as missing for `All` and `None`, so `awake` is
        // absent from the result above and present in this one.
        Assert.Equal([plain, awake], Found(world.Query().All<Health>().None<Stunned>()));
        Assert.Equal([awake], Found(world.Query().Off<Stunned>()));
        world.Add<Simulate>(awake);
        world.Add<Simulate>(stunned);
        world.SetEnabled<Simulate>(stunned, false);
        // `plain` has no `Simulate` and still counts as simulated. Having it switched off is what
        // excludes `stunned`.
        Assert.Equal([plain, awake], Found(world.Query().All<Health>().Simulated()));
        Assert.Equal([stunned, awake], Found(world.Query().Present<Stunned>()));
        // Brings back `hidden`, which is inactive, but not the template.
        Assert.Equal([plain, stunned, awake, hidden], Found(world.Query().All<Health>().IncludeDisabled()));
        Assert.Equal([plain], Found(world.Query().All<Health>().Absent<Stunned>()));

        static Entity[] Found(Query query)
        {
            using var copy = query.Copy();
            return [.. copy.Span.ToArray().Order()];
        }
    }

    [Fact]
    public void Commands_play_in_key_order_and_know_entities_that_do_not_exist_yet()
    {
        var old = world.Create(new Health { Value = 1 });
        var gone = world.Create();
        world.Destroy(gone);
        using var commands = world.NewCommands();
        // Key 2 is recorded first and key 1 last, yet playback goes by key: the value of `old`
        // becomes 3, then 2. Playing in the order of recording would leave 3.
        commands.SortKey = 2;
        commands.Set(old, new Health { Value = 2 });
        var born = commands.Create();
        commands.Add(born, new Follows { Target = born });
        commands.Append(old, new Item(born));
        // `gone` is already destroyed at this point. Playback must pass over the command without
        // bringing the entity back, so the count at the end is 2: `old` and the one that `born`
        // stood for.
        commands.Add(gone, new Health());
        commands.SortKey = 1;
        commands.Set(old, new Health { Value = 3 });
        commands.Playback();

        Assert.Equal(2, world.Get<Health>(old).Value);
        var real = world.Buffer<Item>(old)[0].Value;
        Assert.Equal(real, world.Get<Follows>(real).Target);
        Assert.Equal(2, world.EntityCount);
    }

    [Fact]
    public void Copies_of_linked_entities_point_to_each_other_and_die_together()
    {
        var root = world.Create();
        var child = world.Create(new Handle());
        world.Add(child, new Follows { Target = root });
        var links = world.AddBuffer<LinkedEntity>(root);
        // The root is the first entry of its own list, which puts the child at index 1, where the
        // copy's child is looked up below.
        links.Add(new LinkedEntity(root));
        links.Add(new LinkedEntity(child));

        var copy = world.Instantiate(root);
        var childCopy = world.Buffer<LinkedEntity>(copy)[1].Value;
        Assert.NotEqual(child, childCopy);
        Assert.Equal(copy, world.Get<Follows>(childCopy).Target);
        world.Destroy(root);
        Assert.False(world.Exists(child));
        Assert.True(world.Exists(childCopy));
    }

    [Fact]
    public void Clean_up_components_outlive_their_entity_and_handles_are_disposed()
    {
        var handle = new Handle();
        var entity = world.Create(new Trace { Value = 4 });
        world.Add(entity, handle);
        world.Destroy(entity);
        // The first call disposes the handle but `Trace` keeps the entity in existence, so a
        // second call must do no harm. The entity ends when `Trace` is removed.
        world.Destroy(entity);
        world.Create(new Trace { Value = 5 });
        Assert.True(handle.Disposed);
        Assert.Equal(4, world.Get<Trace>(entity).Value);
        world.Remove<Trace>(entity);
        Assert.False(world.Exists(entity));

        var living = world.Create(new Trace());
        world.Remove<Trace>(living);
        Assert.True(world.Exists(living));
    }

    [Fact]
    public void Structure_can_not_change_under_a_walk()
    {
        world.Create(new Health());
        Assert.Throws<InvalidOperationException>(() =>
        {
            foreach (var row in world.Query<Health>())
                world.Destroy(row.Entity);
        });
    }
}

public class Systems
{
    /// <summary>
    /// Static because the world creates the systems itself and the test has no instance to hand a
    /// list to. The test has to clear it first.
    /// </summary>
    static readonly List<string> Ran = [];

    abstract class Recorder : SystemBase
    {
        protected override void OnUpdate() => Ran.Add(GetType().Name);

        protected override void OnStopRunning() => Ran.Add("stop " + GetType().Name);
    }

    [Manual]
    [InGroup<SimulationGroup>]
    [After<Second>]
    sealed class Alpha : Recorder;

    [Manual]
    [InGroup<SimulationGroup>(First = true)]
    sealed class Zulu : Recorder;

    [Manual]
    [InGroup<SimulationGroup>]
    [Before<Alpha>]
    sealed class Second : Recorder
    {
        protected override void OnCreate() => Require<Wish>();
    }

    /// <summary>
    /// Throws in its update to show that the error goes to `OnError` and the other systems still
    /// run.
    /// </summary>
    [Manual]
    [InGroup<SimulationGroup>]
    sealed class Broken : SystemBase
    {
        protected override void OnUpdate() => throw new InvalidOperationException("broken");
    }

    struct Wish : IComponent;

    /// <summary>
    /// Neither the order of the list given to the world nor that of the names leads to Zulu,
    /// Second, Alpha, so the attributes must. The first update skips Second for lack of a `Wish`,
    /// the second runs it, and the third stops it once in its place. Disposing the world then stops
    /// Zulu and Alpha, but not Second again.
    /// </summary>
    [Fact]
    public void Systems_run_in_their_order_rest_while_something_is_missing_and_stop_once()
    {
        Ran.Clear();
        var world = new World("Test");
        var errors = new List<SystemBase>();
        world.OnError = (system, _) => errors.Add(system);
        world.AddSystems([typeof(Alpha), typeof(Second), typeof(Zulu), typeof(Broken)]);
        world.Update();
        Assert.Equal(["Zulu", "Alpha"], Ran);
        Assert.Contains("Second   waits for Wish", world.DescribeSystems());
        Assert.Single(errors);
        var wish = world.Create(new Wish());
        world.Update();
        world.Destroy(wish);
        world.Update();
        world.Dispose();
        Assert.Equal(
            ["Zulu", "Alpha", "Zulu", "Second", "Alpha", "Zulu", "stop Second", "Alpha", "stop Zulu", "stop Alpha"],
            Ran
        );
    }
}
