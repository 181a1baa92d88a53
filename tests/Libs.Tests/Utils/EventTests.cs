/*
 * Checks event helpers, layer counters and the life of scene objects. Callbacks append a word to
 * _said, or to a Diary, and the test compares the whole list, so order, repeats and missing calls
 * all show. The sandbox supplies the host that runs frames and the log in which swallowed
 * exceptions are looked up. Some helpers keep static state, so those tests clear it before they
 * end.
 */
using Engine.Hosting;
using Kestro.Utils;

namespace Kestro.Tests;

public sealed class EventTests : IDisposable
{
    readonly Sandbox _box = new();
    readonly List<string> _said = [];

    public void Dispose() => _box.Dispose();

    [Fact]
    public void One_bad_subscriber_stops_nobody()
    {
        Action<int>? list = null;
        list.InvokeSafe(1);
        list += value => _said.Add($"a{value}");
        // Stands between two working subscribers, so "c5" proves that the call goes on after an
        // exception.
        list += _ => throw new InvalidOperationException("broken");
        list += value => _said.Add($"c{value}");
        list.InvokeSafe(5);
        Assert.Equal(["a5", "c5"], _said);
        Assert.Contains("broken", _box.Logged(LogLevel.Error).Single());
        // The unsafe variant lets the subscriber's exception through to the caller.
        Assert.Throws<InvalidOperationException>(() => list.InvokeUnsafeNonAlloc(1));

        Action plain = _said.Clear;
        plain += _said.Sort;
        Assert.Equal("(2 total) Clear, Sort", plain.DelegatesToString());
        // Delegates are equal when target and method are equal, so a newly made _said.Sort is
        // found.
        Assert.True(plain.ContainSubscriber(_said.Sort) && !plain.ContainSubscriber(_said.Reverse));
        Assert.Equal("Kestro.Tests.EventTests.Dispose", ((Action)Dispose).FullMethodName());

        Func<bool> asked = () => true;
        // The true of the first subscriber stands although the second throws. This variant logs
        // under LogLevel.Exception, not Error.
        asked += () => throw new InvalidOperationException("broken");
        Assert.True(asked.InvokeSafe());
        Assert.Single(_box.Logged(LogLevel.Exception));
        Assert.False(((Func<bool>?)null).InvokeSafe());
    }

    [Fact]
    public void Listeners_may_come_and_go_during_a_call()
    {
        var hub = new EventListener<string>();
        // Kept in variables because removing a listener needs an equal delegate.
        Action<CallEventArgsBase<string>> removed = _ => _said.Add("removed"),
            any = args => _said.Add($"any {args.Event} {args.Content}");
        hub.addEventListener(
            "go",
            args =>
            {
                _said.Add($"first {args.Content}");
                // Clears the target only for this listener: the one registered for two events must
                // still find hub as its Target.
                args.SwitchTarget(null);
                // Removal works at once, even during the call. The listener was added twice, and
                // neither registration may run.
                hub.removeEventListener("go", removed);
                // A named listener added during a call waits for the next one, whereas the
                // any-listener added below still runs in this call, after the named ones.
                hub.addEventListener("go", _ => _said.Add("too late"));
                hub.addAnyListener(any);
            }
        );
        hub.addEventListener("go", removed);
        hub.addEventListener("go", removed);
        hub.addEventListener(
            ["go", "else"],
            args => _said.Add(ReferenceEquals(args.Target, hub) ? "own args" : "shared args")
        );
        hub.callEvent("go", 7);
        Assert.Equal(["first 7", "own args", "any go 7"], _said);

        _said.Clear();
        hub.removeAnyListener(any);
        // Removing everything also ends the call in progress: neither the next "stop" listener nor
        // the any-listener gets its turn.
        hub.addEventListener("stop", _ => hub.removeAllEventListener());
        hub.addEventListener("stop", _ => _said.Add("never"));
        hub.addAnyListener(any);
        hub.callEvent("stop");
        Assert.Empty(_said);
    }

    [Fact]
    public void Counters_tell_the_first_and_the_last()
    {
        var counter = new LayarableCounter("menu");
        counter.FirstAddedEvent += () => _said.Add("first");
        counter.LastRemovedEvent += () => _said.Add("last");
        // Three layers raise one event each way: at the step from 0 to 1 and at the step from 1 to
        // 0.
        for (var i = 0; i < 3; i++)
            counter.AddLayer();
        for (var i = 0; i < 3; i++)
            counter.RemoveLayer();
        Assert.Equal(["first", "last"], _said);
        // One removal too many takes the counter to -1. That is logged, not thrown, and does not
        // count as an active layer.
        counter.RemoveLayer();
        Assert.False(counter.IsAnyLayerActive);
        Assert.Equal(
            "More RemoveLayer (Counter: [-1]) called than AddLayer for [menu]",
            _box.Logged(LogLevel.Error).Single()
        );

        _said.Clear();
        // The callback comes with the call and runs only if that call adds the first layer or
        // removes the last, so "second" and "one left" are dropped.
        var command = LayerableCommand.Create("menu");
        command.AddLayer(() => _said.Add("first"));
        command.AddLayer(() => _said.Add("second"));
        command.RemoveLayer(() => _said.Add("one left"));
        command.RemoveLayer(() => _said.Add("none left"));
        Assert.Equal(["first", "none left"], _said);

        var registry = new LockUnlockRegistry<char>();
        registry.OnLock += () => _said.Add("lock");
        registry.OnUnlock += () => _said.Add("unlock");
        registry.OnBlockerAdded += blocker => _said.Add($"+{blocker}");
        registry.OnBlockerRemoved += blocker => _said.Add($"-{blocker}");
        _said.Clear();
        // Blockers count once: the second A changes nothing on either side. The lock starts with
        // the first blocker and ends when B, the last, is gone.
        foreach (var blocker in "ABA")
            registry.Lock(blocker);
        foreach (var blocker in "AAB")
            registry.Unlock(blocker);
        Assert.Equal(["+A", "lock", "+B", "-A", "-B", "unlock"], _said);
    }

    [Fact]
    public void A_double_subscription_is_found()
    {
        Action one = () => { };
        // Null entries are allowed and do not count as equal subscribers.
        MultipleSubcribeChecker.CheckSubscribers([one, null, _said.Clear]);
        Assert.Throws<InvalidOperationException>(() =>
            MultipleSubcribeChecker.CheckSubscribers([_said.Clear, one, _said.Clear])
        );
        Assert.Contains("Multiple subscribe: List`1.Clear", _box.Logged(LogLevel.Error).Single());
        // Two different lambdas written in one method count as a double subscription too, and the
        // log names that method.
        Assert.Throws<InvalidOperationException>(() =>
            MultipleSubcribeChecker.CheckSubscribers([() => _said.Add("a"), () => _said.Add("b")])
        );
        Assert.EndsWith(nameof(A_double_subscription_is_found), _box.Logged(LogLevel.Error)[^1]);
    }

    [Fact]
    public void The_program_tells_when_the_player_leaves_and_comes_back()
    {
        var holder = Engine.Scenes.LastingStage.Of(_box.Host).Create("App").Add<ApplicationEventsHolder>();
        // Throws ahead of the next pause subscriber, which must still be called.
        holder.OnApplicationPauseEvent += () => throw new InvalidOperationException("broken");
        holder.OnApplicationPauseEvent += () => _said.Add("pause");
        holder.OnApplicationResumeEvent += () => _said.Add("resume");
        holder.OnApplicationFocusEvent += focused => _said.Add($"focus {focused}");
        holder.OnApplicationQuitEvent += () => _said.Add("quit");
        // There is no time to tell before the first resume, hence null and not 0.
        Assert.Null(holder.TimeSinceResume());
        _box.Host.App.Focused = false;
        _box.Host.App.Paused = true;
        _box.Host.App.Paused = false;
        _box.Host.RunFrames(3, 1);
        Assert.Equal(3, holder.TimeSinceResume());
        // Ending the host is what raises the quit event.
        _box.Host.Dispose();
        Assert.Equal(["focus False", "pause", "resume", "quit"], _said);
    }

    [Fact]
    public void Some_objects_outlive_their_scene()
    {
        var scene = new Engine.Scenes.SceneStage(new Engine.Rendering.RenderScene());
        _box.Host.Add(scene);
        var obj = scene.Create("Log");
        var frames = obj.Add<CountsFrames>();
        _box.Host.RunFrame(1);
        StaticObjectsManager.AddObject(obj, parented: false);
        // Adding the same object again must not add a second underscore or make it run twice in a
        // frame.
        StaticObjectsManager.AddObject(obj, parented: false);
        // Would destroy the object if it still belonged to the scene. Its count of 2 is one frame
        // before the move and one after.
        scene.Clear();
        _box.Host.RunFrame(1);
        Assert.Equal(("_Log", 2), (obj.Name, frames.Count));
        var held = StaticObjectsManager.AddObject<CountsFrames>("_held", parented: true);
        Assert.Equal("STATIC_OBJECTS", held.Object.Parent!.Name);
        // An object that was never added is ignored.
        StaticObjectsManager.RemoveObject(scene.Create("stranger"));
        StaticObjectsManager.RemoveObject(held.Object);
        Assert.Equal((true, false), (held.IsDestroyed, obj.IsDestroyed));
        // The manager is static, so this also keeps objects from reaching later tests.
        StaticObjectsManager.Clear();
        Assert.True(obj.IsDestroyed);
    }

    [Fact]
    public void Scene_objects_are_copied_filled_and_destroyed()
    {
        var scene = new Engine.Scenes.SceneStage(new Engine.Rendering.RenderScene());
        _box.Host.Add(scene);
        var template = scene.Create("Cell(Clone)");
        var frames = template.GetOrAddComponent<CountsFrames>();
        Assert.Same(frames, template.GetOrAddComponent(typeof(CountsFrames)));
        // Copies the whole object that carries the component, drops "(Clone)" from its name and
        // returns the copy's component.
        var copy = frames.InstantiateWithCleanName(scene);
        Assert.Equal("Cell", copy.Object.Name);

        ObjectUtil.Destroy(copy.Object, immediate: false);
        Assert.False(copy.IsDestroyed);
        _box.Host.RunFrame(1);
        Assert.True(copy.IsDestroyed);
        _box.Host.Dispose();
        // After the host has ended no frame will come to finish a delayed destruction, so it
        // happens at once despite immediate being false.
        ObjectUtil.Destroy(template, immediate: false);
        Assert.True(template.IsDestroyed);
    }

    [Fact]
    public void Bound_logic_lives_the_life_of_its_behaviour()
    {
        var scene = new Engine.Scenes.SceneStage(new Engine.Rendering.RenderScene());
        _box.Host.Add(scene);
        var logic = new Diary();
        // The pair must be registered before the component is added. The binder's own type serves
        // as the key here.
        DataLogicBinderComponent.AddBindingPair(typeof(DataLogicBinderComponent), _ => logic);
        var bound = scene.Create("Bound").Add<DataLogicBinderComponent>();
        _box.Host.RunFrame(1);
        // The pairs are static. Clearing them leaves the second component without logic, so its
        // frame adds no line to the diary.
        DataLogicBinderComponent.ClearBindingPairs();
        bound.Object.Destroy();
        scene.Create("Unbound").Add<DataLogicBinderComponent>();
        _box.Host.RunFrame(1);
        Assert.Equal(["on", "start", "frame", "late", "off", "end"], logic.Lines);
    }

    sealed class Diary : ISceneBehaviourCoreEvents
    {
        public List<string> Lines { get; } = [];

        public void OnEnable() => Lines.Add("on");

        public void Start() => Lines.Add("start");

        public void Update() => Lines.Add("frame");

        public void LateUpdate() => Lines.Add("late");

        public void OnDisable() => Lines.Add("off");

        public void OnDestroy() => Lines.Add("end");
    }

    /// <summary>
    /// Counts the frames its object was given, which shows whether the object still runs.
    /// </summary>
    sealed class CountsFrames : Engine.Scenes.SceneBehaviour
    {
        public int Count;

        protected override void OnFrame(in FrameTime time) => Count++;
    }
}
