/*
 * Checks the dependency container, from single bindings up to whole scenes. Small nested classes
 * state their needs in constructors, a method or a field, and the tests bind them, ask for them
 * and compare what arrived. Later tests nest containers: one for each product of a factory, one
 * for each dialog, one for each loaded scene. An inner container falls back on the outer one for
 * what it doesn't bind, and disposing it ends what it manages. Several tests go through two rounds
 * to show that nothing of the first is left behind.
 */
using Engine.Hosting;
using Engine.Injection;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.Tests;

public class ContainerTests
{
    interface IAccount
    {
        string Name { get; }
    }

    interface IStorage;

    interface IDialog;

    sealed class Disk : IStorage;

    sealed class SaveGame(string key)
    {
        public string Key => key;
    }

    sealed class MainAccount(SaveGame data, IStorage storage) : IAccount
    {
        public string Name => data.Key;
        public IStorage Storage => storage;
    }

    sealed class GuestAccount(SaveGame data) : IAccount
    {
        public string Name => data.Key;
    }

    sealed class Linker(IAccount account)
    {
        public string Name => account.Name;
    }

    sealed class Lobby(IAccount account, IStorage storage)
    {
        public (string, IStorage) Seen => (account.Name, storage);
    }

    /// <summary>
    /// Binds `SaveGame` and `IAccount` twice each, which works because `OnlyFor` limits a binding
    /// to one consumer. `Linker` therefore gets the guest account with the key "guest", while
    /// `Lobby` gets the unrestricted main account with "main".
    /// </summary>
    sealed class AccountInstaller : Installer
    {
        public override void InstallBindings()
        {
            Container.Single<Disk>();
            Container.Cached<SaveGame>().With("main").OnlyFor<MainAccount>();
            Container.Cached<SaveGame>().With("guest").OnlyFor<GuestAccount>();
            Container.Single<MainAccount>();
            Container.Single<GuestAccount>().OnlyFor<Linker>();
            Container.Single<Linker>();
            Container.Single<Lobby>();
        }
    }

    [Fact]
    public void Each_consumer_gets_what_is_bound_for_it()
    {
        var container = new Container("Session").Install<AccountInstaller>().Start();
        var lobby = container.Get<Lobby>();
        Assert.Equal(("main", container.Get<IStorage>()), lobby.Seen);
        Assert.Equal("guest", container.Get<Linker>().Name);
        Assert.Same(lobby, container.Get<Lobby>());

        // The binding of the inner container wins for whoever asks there. The outer container keeps its own.
        var scene = new Container("Scene", container);
        scene.Given<IStorage>(new Disk());
        // Bound again so that the scene makes a lobby of its own with its own storage. The account
        // still comes from the outer container, as the scene binds none.
        scene.Single<Lobby>();
        Assert.NotSame(lobby.Seen.Item2, scene.Get<Lobby>().Seen.Item2);
        Assert.Same(lobby, container.Get<Lobby>());
    }

    sealed class Needy(IDialog dialog)
    {
        public IDialog Dialog => dialog;
    }

    sealed class Menu(Needy needy)
    {
        public Needy Needy => needy;
    }

    sealed class Egg(Hen hen)
    {
        public Hen Hen => hen;
    }

    /// <summary>
    /// `Lazy` breaks the circle with `Egg`: the egg is looked up when `Value` is read, after both
    /// exist. `Nest` is optional and becomes null as long as it isn't bound.
    /// </summary>
    sealed class Hen(Lazy<Egg> egg, Nest? nest = null)
    {
        public Lazy<Egg> Egg => egg;
        public Nest? Nest => nest;
    }

    sealed class Nest(Tree tree)
    {
        public Tree Tree => tree;
    }

    sealed class Tree(Nest nest)
    {
        public Nest Nest => nest;
    }

    /// <summary>
    /// Fails in its constructor with an exception of its own, to tell such a failure from a mistake
    /// in the bindings.
    /// </summary>
    sealed class Bag
    {
        public Bag(byte[] bytes) => throw new FormatException(bytes.Length.ToString());
    }

    [Fact]
    public void Mistakes_tell_the_whole_chain()
    {
        var container = new Container("Session");
        foreach (var type in new[] { typeof(Needy), typeof(Menu), typeof(Egg), typeof(Hen), typeof(Tree) })
            container.Single(type);
        Says(
            () => container.Get<Menu>(),
            "provides ContainerTests.IDialog",
            "asked for: ContainerTests.Menu",
            "ContainerTests.Menu needs ContainerTests.Needy (needy)",
            "ContainerTests.Needy needs ContainerTests.IDialog (dialog)"
        );
        // Has to come before `Nest` is bound. From then on the optional parameter of `Hen` could
        // be filled, and `Nest` and `Tree` need each other without a `Lazy` between them.
        Assert.Same(container.Get<Egg>(), container.Get<Hen>().Egg.Value);
        container.Single<Nest>();
        Says(
            () => container.Get<Tree>(),
            "ContainerTests.Tree needs itself",
            "ContainerTests.Nest needs ContainerTests.Tree (tree)"
        );
        // Both bindings offer `IStorage` without a restriction, so asking for it is ambiguous.
        // Asking for `Disk` itself fails for another reason: the class was bound under its
        // interface.
        container.Single<Disk>();
        container.Cached<Disk>();
        Says(() => container.Get<IStorage>(), "bound twice");
        Says(() => container.Get<Disk>(), "Disk is bound as ContainerTests.IStorage only");
        Says(() => container.Make<Bag>(), "provides Byte[]");
        // With the argument supplied the constructor runs, and its own exception comes through
        // rather than an `InjectionException`.
        Assert.Throws<FormatException>(() => container.Make<Bag>(new byte[1]));
        Says(() => container.Make<Disk>(5), "was given a Int32 that it doesn't take");

        // Looks for parts of the message, so the wording around them may change without breaking
        // the test.
        static void Says(Func<object> ask, params string[] texts)
        {
            var message = Assert.Throws<InjectionException>(ask).Message;
            foreach (var text in texts)
                Assert.Contains(text, message);
        }
    }

    sealed record Connection(string Zone)
    {
        public List<string> Calls { get; } = [];
    }

    abstract class State
    {
        public string Text { get; protected init; } = "";
    }

    /// <summary>
    /// Mixes both sources of arguments: the callback and the number come from `With`, the storage
    /// from the outermost container.
    /// </summary>
    sealed class Connecting : State
    {
        public Connecting(Action<string, int> connect, int timeout, IStorage storage)
        {
            connect("host", timeout);
            Text = storage.GetType().Name;
        }
    }

    sealed class Joining : State
    {
        public Joining(Connection connection, float timeout) => Text = $"{connection.Zone} {timeout}";
    }

    interface IStates
    {
        State Enter<T>()
            where T : State;
    }

    /// <summary>
    /// Looks up the factory by the type of the state, so a state that wasn't added under its type
    /// throws a `KeyNotFoundException`.
    /// </summary>
    sealed class States(IReadOnlyDictionary<Type, IFactory<State>> all) : IStates
    {
        public State Enter<T>()
            where T : State => all[typeof(T)].Create();
    }

    [Fact]
    public void A_factory_may_fill_a_container_for_each_product()
    {
        var container = new Container("Session");
        container.Single<Disk>();
        container
            .Factory<Connection, IStates>()
            .Within(inner =>
            {
                // The argument of `Create` is bound in the container of that product. This is how
                // the callback below writes to the right connection.
                var connection = inner.Get<Connection>();
                var states = inner.Factories<Type, State>();
                inner.Single<States>();
                states
                    .Add<Connecting>(typeof(Connecting))
                    .With((string host, int port) => connection.Calls.Add($"{host}:{port}"), 15);
                states.Add<Joining>(typeof(Joining)).With(2.5f);
            });
        var factory = container.Start().Get<IFactory<Connection, IStates>>();
        var one = new Connection("one");
        var two = new Connection("two");
        var states = factory.Create(one);
        Assert.Equal(
            ("Disk", "one 2.5", "two 2.5"),
            (states.Enter<Connecting>().Text, states.Enter<Joining>().Text, factory.Create(two).Enter<Joining>().Text)
        );
        Assert.NotSame(states.Enter<Connecting>(), states.Enter<Connecting>());
        // `Connecting` was entered three times, once for its text and twice for the comparison,
        // and each time made a new state that called back. `two` entered `Joining`, which calls
        // nothing.
        Assert.Equal((3, 0), (one.Calls.Count, two.Calls.Count));
    }

    interface ITracker;

    sealed class Web(List<string> log) : ITracker, IInitializable, ITickable, ILateTickable, IDisposable
    {
        public void Initialize() => log.Add("web on");

        public void Tick() => log.Add("web tick");

        public void LateTick() => log.Add("web late");

        public void Dispose() => log.Add("web off");
    }

    sealed class Store(List<string> log) : ITracker, IInitializable, IDisposable
    {
        public void Initialize() => log.Add("store on");

        public void Dispose() => log.Add("store off");
    }

    /// <summary>
    /// Is an `ITracker` and also asks for all of them. It must be left out of its own array, or it
    /// would need itself.
    /// </summary>
    sealed class Everyone(ITracker[] all, List<string> log) : ITracker, ITickable, IDisposable
    {
        public ITracker[] All => all;

        public void Tick() => log.Add("all tick");

        public void Dispose() => log.Add("all off");
    }

    [Fact]
    public void Life_runs_in_the_order_of_binding_and_can_start_over()
    {
        for (var round = 0; round < 2; round++)
        {
            using var host = new GameHost { Strict = true };
            var log = new List<string>();
            var container = new Container("Session");
            container.Given(log);
            // `AndSelf` adds the class to its interfaces, so that the test can ask for `Everyone`
            // by its type.
            container.Single<Everyone>().AndSelf();
            container.Single<Web>();
            container.Start();
            container.Open(
                "Scene",
                inner =>
                {
                    // Managed: the container runs this store too, although it is bound for one consumer only.
                    inner.Single<Store>().OnlyFor<Everyone>().Managed();
                    // Restricted to a consumer that is not bound here and not marked as managed,
                    // so this store must stay out of the log: "store on" appears once.
                    inner.Cached<Store>().OnlyFor<Lobby>();
                    // `AsSelf` binds the class without its interfaces. This second `Everyone`
                    // therefore doesn't tick, and the one it lists is that of the outer container.
                    inner.Single<Everyone>().AsSelf();
                    Assert.Equal(
                        ["Everyone", "Web", "Store"],
                        inner.Get<Everyone>().All.Select(one => one.GetType().Name)
                    );
                }
            );
            Assert.Equal(["Web"], container.Get<Everyone>().All.Select(one => one.GetType().Name));
            host.Add(container);
            host.RunFrames(1);
            container.Dispose();
            // Trackers start and tick in the order of binding, with late ticks after the ticks. On
            // disposal the inner container goes first, so the store ends before the objects of the
            // outer one.
            Assert.Equal(
                ["web on", "store on", "all tick", "web tick", "web late", "store off", "all off", "web off"],
                log
            );
            Assert.Throws<ObjectDisposedException>(() => container.Get<Everyone>());
        }
    }

    sealed record DialogData(string Kind, int Price);

    abstract class Dialog : SceneBehaviour, IDialog
    {
        public string Text { get; protected set; } = "";
    }

    sealed class OfferDialog : Dialog
    {
        /// <summary>
        /// The container calls this with the data of the factory and the bound storage. It must
        /// come before `OnAwake`: it assigns the text that `OnAwake` appends to, and in the reverse
        /// order " awake" would be lost.
        /// </summary>
        void SetDependency(DialogData data, IStorage storage) =>
            Text = $"{data.Kind} {data.Price} {storage.GetType().Name}";

        protected override void OnAwake() => Text += " awake";
    }

    /// <summary>
    /// Remembers the pool it was taken from and forgets it on return, so a second `Release` does
    /// nothing. `Spawns` is not reset, which lets the test recognise a chip that is used again.
    /// </summary>
    sealed class Chip : SceneBehaviour, IPooled<Chip>
    {
        public int Spawns;
        MemoryPool<Chip>? pool;

        public void OnSpawned(MemoryPool<Chip> from)
        {
            pool = from;
            Spawns = Spawns + 1;
        }

        public void OnDespawned() => pool = null;

        public void Release() => pool?.Despawn(this);
    }

    sealed class ModuleInstaller(DialogData data) : Installer
    {
        public override void InstallBindings()
        {
            // The dialog is already on the view, so the binding fetches it from there instead of
            // constructing one.
            Container.Single(c => c.Get<SceneObject>().Get<Dialog>()!).Eager();
            Container.Given<IDisposable>(System.Reactive.Disposables.Disposable.Create(() => Closed = data.Kind));
        }

        /// <summary>
        /// Static because the container creates the installer and the test can't reach it. Holds
        /// the kind of the last dialog whose container was disposed.
        /// </summary>
        public static string? Closed;
    }

    sealed class OfferFactory : Factory<DialogData, Dialog>;

    sealed class DialogInstaller : SceneInstaller
    {
        public override void InstallBindings()
        {
            Container.Single<Disk>();
            // The path is worked out for each product from its data: the kind "offer" leads to
            // "dialogs/offer". The factory below has a fixed path and runs an installer in the
            // container of the dialog.
            Container
                .Factory<DialogData, IDialog>()
                .Making<Dialog>()
                .OnView(c => $"dialogs/{c.Get<DialogData>().Kind}");
            Container.FactoryAs<OfferFactory>().OnView<ModuleInstaller>("dialogs/offer");
            Container.Pool<Chip>(2, id: "chips").OnView("chip").Eager();
            var rows = Container.Factories<int, Chip>();
            // Key 1 takes chips from the pool, so `Create` may return one that was used before.
            rows.Add(1).From(c => c.Get<MemoryPool<Chip>>("chips").Spawn());
        }
    }

    static SceneObject View<T>(string name)
        where T : SceneBehaviour, new()
    {
        var view = new SceneObject(name);
        view.Add<T>();
        return view;
    }

    [Fact]
    public void Scenes_wire_their_views_dialogs_and_pools()
    {
        using var host = new GameHost { Strict = true };
        var stage = new SceneStage(new RenderScene());
        var scene = View<SceneContext>("Menu");
        scene.Add<DialogInstaller>();
        // Templates by path. They serve both rounds and several products, so making a view must
        // leave its template as it was.
        var views = new Dictionary<string, SceneObject>
        {
            ["dialogs/offer"] = View<OfferDialog>("offer"),
            ["chip"] = View<Chip>("chip"),
            ["Menu"] = scene,
        };
        var session = new Container("Session");
        session.Given(stage);
        session.Given<TemplateSource>((_, path) => views.GetValueOrDefault(path));
        session.Start();
        using var scenes = new SceneCollection(stage, name => views.GetValueOrDefault(name));

        for (var round = 0; round < 2; round++)
        {
            var load = scenes.Load("Menu", session, c => c.Given("hello"));
            // Loading is not finished when `Load` returns. It takes a frame, and before that there
            // may be no active scene to ask.
            Assert.False(load.Done.Value);
            host.RunFrames(1);
            var container = scenes.Active!.Context!.Container;
            Assert.Equal((load.Scene, "hello"), (scenes.Active, container.Get<string>()));

            var dialog = container.Get<OfferFactory>().Create(new DialogData("offer", 5));
            Assert.Equal("offer 5 Disk awake", ((OfferDialog)dialog).Text);
            // Destroying the view must dispose the container of the dialog, which is what sets
            // `Closed`.
            dialog.Object.Destroy();
            Assert.Equal("offer", ModuleInstaller.Closed);
            Assert.Equal(
                "offer 7 Disk awake",
                ((Dialog)container.Get<IFactory<DialogData, IDialog>>().Create(new DialogData("offer", 7))).Text
            );

            var pool = container.Get<MemoryPool<Chip>>("chips");
            // The eager pool has made its two chips before one is asked for. Three are taken
            // below, so it also has to grow.
            Assert.Equal(2, pool.IdleCount);
            var chips = container.Get<IReadOnlyDictionary<int, IFactory<Chip>>>();
            var three = new[] { chips[1].Create(), chips[1].Create(), chips[1].Create() };
            three[0].Release();
            Assert.False(three[0].Object.Active);
            // A returned chip is handed out again before a new one is made, which brings its count
            // of spawns to 2.
            Assert.Same(three[0], chips[1].Create());
            Assert.Equal(2, three[0].Spawns);
            // Unloading disposes the container and removes what the scene put on the stage,
            // including the dialog and the chips still in use.
            scenes.Unload(scenes.Active);
            Assert.Throws<ObjectDisposedException>(() => container.Get<string>());
            Assert.Null(scenes.Active);
            Assert.Empty(stage.Objects);
        }
    }

    sealed class Badge : SceneBehaviour
    {
        [Inject]
        readonly string? text = null;
        public string? Text => text;
    }

    /// <summary>
    /// A scene that is held back gets loaded, but its context doesn't run and `Badge` keeps its
    /// null. `Run` then adds the late binding and fills the field before it returns.
    /// </summary>
    [Fact]
    public void A_scene_may_wait_for_its_wiring()
    {
        using var host = new GameHost { Strict = true };
        var scene = View<SceneContext>("Start");
        // Set on the template before loading, since the context of a loaded scene would otherwise
        // run by itself.
        scene.Get<SceneContext>()!.IsHeldBack = true;
        scene.Add<Badge>();
        using var scenes = new SceneCollection(new SceneStage(new RenderScene()), _ => scene);
        scenes.Load("Start");
        host.RunFrames(2);
        var loaded = scenes.Find("Start")!;
        Assert.Equal((false, null), (loaded.Context!.IsRun, loaded.Root.Get<Badge>()!.Text));
        loaded.Context.Run(bind: c => c.Given("ready"));
        Assert.Equal("ready", loaded.Root.Get<Badge>()!.Text);
    }
}
