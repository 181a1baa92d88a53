/*
 * Measures the dependency container with a large number of distinct service classes. The classes
 * are made by reflection from pairs of marker types and split into two groups, so that those in
 * the inner container find what they need in the outer one. The first build is only printed, as it
 * also pays for the runtime's loading of the classes, and the later ones are measured.
 */
using Engine.Injection;

namespace Pexa.Bench;

static class WiringRows
{
    const int Types = 28;

    struct Mark<T>;

    interface IService;

    interface IService<TA, TB> : IService;

    /// <summary>Service that may need another one, as the services of a menu do.</summary>
    sealed class Service<TA, TB>(IReadOnlyList<int> numbers, IService<TB, TA>? other = null)
        : IService<TA, TB>,
            IInitializable,
            IDisposable
    {
        public object Needs => (numbers, other);

        public void Initialize() { }

        public void Dispose() { }
    }

    /// <summary>Measures the whole container of a scene, which is built, started and ended: 28 by 28 services of as
    /// many classes, half of which need another one, and 16 factories.</summary>
    [Row]
    static void Container(Measure measure)
    {
        var marks = new Type[Types];
        // Each mark wraps the one before: Mark<int>, then Mark<Mark<int>>, and so on. That gives
        // 28 different types without writing them out.
        for (var i = 0; i < Types; i++)
            marks[i] = typeof(Mark<>).MakeGenericType(i == 0 ? typeof(int) : marks[i - 1]);
        // Pairs with a at or after b: 28 × 29 / 2 = 406 classes.
        var services = (
            from a in marks
            from b in marks
            where Array.IndexOf(marks, a) > Array.IndexOf(marks, b) || a == b
            select typeof(Service<,>).MakeGenericType(a, b)
        ).ToArray();
        // The other 378 pairs. A Service<a, b> here asks for IService<b, a>, whose class is in the
        // first group. Together with the 16 factories that makes 406 + 378 + 16 = 800.
        var rest = (
            from a in marks
            from b in marks
            where Array.IndexOf(marks, a) < Array.IndexOf(marks, b)
            select typeof(Service<,>).MakeGenericType(a, b)
        ).ToArray();
        var watch = System.Diagnostics.Stopwatch.StartNew();
        Build();
        Console.WriteLine($"      the first time, with all classes new: {watch.Elapsed.TotalMilliseconds:0.0} ms");
        measure.Within(
            "a container of 800 bindings, built and ended",
            Build,
            TimeSpan.FromMilliseconds(8),
            mayAllocate: true
        );

        void Build()
        {
            var container = new Container("Bench");
            container.Given<IReadOnlyList<int>>([1]);
            foreach (var service in services)
                container.Single(service).Eager();
            // The outer container is filled and started before the inner one, whose services look
            // to it for their other half.
            container.Start();
            var scene = new Container("Scene", container);
            foreach (var service in rest)
                scene.Single(service).Eager();
            for (var i = 0; i < 16; i++)
                scene.Factory<int, IService>();
            scene.Start();
            container.Dispose();
        }
    }
}
