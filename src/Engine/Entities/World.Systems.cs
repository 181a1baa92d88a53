/*
 * Creates, runs, reports on and disposes the systems of a world. AddSystems registers instances
 * first, joins them to their groups next and calls OnCreate last; Update then runs three root
 * groups, which run their members. Errors caught along the way end in Report. Dispose goes through
 * the systems in reverse order of creation before it ends the components that are left.
 * SystemProfile, when set, wraps each member's update to add up its cost.
 */
using System.Reflection;
using System.Runtime.ExceptionServices;
using Engine.Hosting;

namespace Engine.Entities;

public sealed partial class World
{
    /// <summary>
    /// Holds one instance per exact type; looking up a base class finds nothing.
    /// </summary>
    readonly Dictionary<Type, SystemBase> systems = [];
    /// <summary>
    /// In order of creation, which is also the order of the OnCreate calls within AddSystems and,
    /// reversed, that of Dispose.
    /// </summary>
    readonly List<SystemBase> created = [];
    readonly HashSet<string> reported = [];

    /// <summary>Systems whose <c>OnCreate</c> has been called.</summary>
    readonly HashSet<SystemBase> initialized = [];

    /// <summary>Called with each error of a system. Tests throw here. When null, the first error of each kind is
    /// logged.</summary>
    public Action<SystemBase, Exception>? OnError { get; set; }

    /// <summary>When set, measures the time and memory of every system.</summary>
    public SystemProfile? Profile { get; set; }

    public IReadOnlyList<SystemBase> Systems => created;

    public T System<T>()
        where T : SystemBase =>
        TrySystem<T>() ?? throw new InvalidOperationException($"{Name} has no system {typeof(T).Name}.");

    public T? TrySystem<T>()
        where T : SystemBase => (T?)systems.GetValueOrDefault(typeof(T));

    /// <summary>Creates systems, along with their groups, and adds each to its group.</summary>
    public void AddSystems(IEnumerable<Type> types)
    {
        var all = new HashSet<Type>();
        // Climbs from each type to its group, that group's group and so on, until it meets a root
        // group or a type already in the set. All groups needed are thus in the set before
        // anything is created.
        foreach (var type in types)
            for (var next = type; next != null && all.Add(next); )
                next = GroupOf(next);
        // False sorts before true, so groups come first. OrderBy is stable and keeps the order of
        // ForCreation among groups and among the others.
        foreach (
            var type in SystemOrder
                .ForCreation(all.Where(type => !systems.ContainsKey(type)))
                .OrderBy(type => !type.IsSubclassOf(typeof(SystemGroup)))
        )
        {
            var system = (SystemBase)Activator.CreateInstance(type, nonPublic: true)!;
            // Set after the constructor has run, so a system can't use its world there, only from
            // OnCreate on.
            system.World = this;
            systems[type] = system;
            created.Add(system);
        }
        // Goes through systems that existed before as well; Add ignores a member that the group
        // already has.
        foreach (var type in all)
            if (GroupOf(type) is { } group)
                ((SystemGroup)systems[group]).Add(systems[type]);
        // By now every system of this call is registered and in its group, so an OnCreate can look
        // up any of them. It may also add systems, which changes the list, hence the copy. Such a
        // nested call may already have initialized a system of this one; the set keeps OnCreate
        // from running twice.
        foreach (var system in created.ToArray())
            if (all.Contains(system.GetType()) && initialized.Add(system))
                system.Create();
    }

    public T AddSystem<T>()
        where T : SystemBase
    {
        AddSystems([typeof(T)]);
        return System<T>();
    }

    /// <summary>Adds a system to the given group, whatever its attributes say.</summary>
    public T AddSystem<T>(SystemGroup group)
        where T : SystemBase, new()
    {
        // A system that exists already is returned as it is and stays in the group it has.
        if (TrySystem<T>() is { } known)
            return known;
        var system = new T { World = this };
        systems[typeof(T)] = system;
        created.Add(system);
        // Marked before Create, so that an AddSystems call from within OnCreate doesn't initialize
        // this system again.
        initialized.Add(system);
        group.Add(system);
        system.Create();
        return system;
    }

    /// <summary>Finds all systems of some assemblies that run in a kind of world.</summary>
    public static IEnumerable<Type> FindSystems(WorldKind kinds, params IEnumerable<Assembly> assemblies) =>
        assemblies
            .SelectMany(assembly => assembly.GetTypes())
            .Where(type =>
                type is { IsAbstract: false, IsGenericTypeDefinition: false }
                && type.IsSubclassOf(typeof(SystemBase))
                && type.GetCustomAttribute<ManualAttribute>() == null
                && ((kinds & WorldKind.Local) == 0 || type.GetCustomAttribute<NeedsConnectionAttribute>() == null)
                && (type.GetCustomAttribute<RunsInAttribute>() is not { } runsIn || (runsIn.Kinds & kinds) != 0)
            );

    /// <summary>
    /// A system without a group attribute goes to the simulation group; a root group without one
    /// has no parent, which ends the climb in AddSystems.
    /// </summary>
    static Type? GroupOf(Type type) =>
        type.GetCustomAttribute<InGroupAttribute>()?.Group
        ?? (typeof(RootGroup).IsAssignableFrom(type) ? null : typeof(SimulationGroup));

    /// <summary>Runs a frame: all root groups in their order.</summary>
    public void Update()
    {
        // Called directly and not through a parent group, so the profile has no entries for these
        // groups, and an error that Report throws again leaves Update.
        TrySystem<InitializationGroup>()?.Update();
        TrySystem<SimulationGroup>()?.Update();
        TrySystem<PresentationGroup>()?.Update();
    }

    internal void Report(SystemBase system, Exception error)
    {
        // A system that fails in the middle of a query walk may leave its lock behind. Without
        // this reset, each later creation, destruction or move of an entity would throw.
        readers = 0;
        if (OnError != null)
            OnError(system, error);
        else if (GameHost.IsStrict)
            ExceptionDispatchInfo.Throw(error);
        else if (
            reported.Add(
                $"{system.GetType().FullName} {error.GetType().Name} {error.StackTrace?.Split('\n').FirstOrDefault()}"
            )
        )
            Log.Exception(
                error,
                $"[{Name}] {system.GetType().Name} failed; it is tried again next time and this is not said again."
            );
    }

    public void Dispose()
    {
        if (IsDisposed)
            return;
        // All systems are stopped before the first is destroyed, so OnStopRunning can still use
        // other systems. The Stop within Destroy then does nothing, because the system no longer
        // counts as running.
        for (var i = created.Count - 1; i >= 0; i--)
        {
            try
            {
                created[i].Stop();
            }
            catch (Exception error)
            {
                Report(created[i], error);
            }
        }
        for (var i = created.Count - 1; i >= 0; i--)
        {
            try
            {
                created[i].Destroy();
            }
            catch (Exception error)
            {
                Report(created[i], error);
            }
        }
        // Set only after the systems are done, so their last calls still see a live world; a group
        // that is running its members checks it and ends its loop.
        IsDisposed = true;
        // Gives each component that is left its End call, the same that it gets when its entity is
        // released.
        foreach (var archetype in Archetypes)
        foreach (var chunk in archetype.Chunks)
            for (var column = 0; column < archetype.Types.Length; column++)
            for (var row = 0; row < chunk.Count; row++)
                archetype.Types[column].End(this, chunk.columns[column], row);
    }

    /// <summary>Lists the systems in the order of a frame, each on a line. Those that don't run are listed with what
    /// they wait for.</summary>
    public string DescribeSystems()
    {
        var text = new System.Text.StringBuilder();
        foreach (var system in created)
            if (system is RootGroup root)
                Line(root, 0);
        return text.ToString();

        void Line(SystemBase system, int depth)
        {
            text.Append(' ', depth * 2).Append(system.GetType().Name);
            // Shows just the system's own state: members of a waiting group are listed too,
            // without a note that their group keeps them from running.
            if (system.WaitingFor is { } missing)
                text.Append("   waits for ").Append(missing);
            text.Append('\n');
            if (system is not SystemGroup group)
                return;
            foreach (var member in group.Members)
                Line(member, depth + 1);
        }
    }
}

/// <summary>Sums up the time and memory that each system has used.</summary>
public sealed class SystemProfile
{
    public readonly Dictionary<SystemBase, (long ticks, int runs, long bytes)> Times = [];

    /// <summary>
    /// An update that throws isn't recorded. One in which the system only waits still counts as a
    /// run and lowers the average.
    /// </summary>
    internal void Measure(SystemBase system)
    {
        var start = System.Diagnostics.Stopwatch.GetTimestamp();
        var before = GC.GetAllocatedBytesForCurrentThread();
        system.Update();
        var taken = System.Diagnostics.Stopwatch.GetTimestamp() - start;
        var used = GC.GetAllocatedBytesForCurrentThread() - before;
        var (ticks, runs, bytes) = Times.GetValueOrDefault(system);
        Times[system] = (ticks + taken, runs + 1, bytes + used);
    }

    /// <summary>
    /// Groups are left out because their time includes that of their members. Sorting goes by total
    /// time, while the text shows averages per run: 50,000 ticks over 100 runs at 10,000,000 ticks
    /// per second are 50.0 µs. An entry has at least one run, so nothing is divided by zero.
    /// </summary>
    public string Describe(int maxCount = 30) =>
        string.Join(
            '\n',
            Times
                .Where(entry => entry.Key is not SystemGroup)
                .OrderByDescending(entry => entry.Value.ticks)
                .Take(maxCount)
                .Select(entry =>
                    $"{entry.Value.ticks * 1e6 / System.Diagnostics.Stopwatch.Frequency / entry.Value.runs, 9:0.0} µs {entry.Value.bytes / entry.Value.runs, 7} B  {entry.Key.GetType().Name}"
                )
        );
}
