using Engine.Reactive;

namespace Pexa.Client.Infrastructure;

/// <param name="SimulationFixedTimeStep">Seconds of one tick.</param>
public readonly record struct SystemStateContext(
    string WorldName,
    NetworkTime NetworkTime,
    double ElapsedTime,
    float DeltaTime,
    float SimulationFixedTimeStep
);

/// <summary>Clock data of a match. The object is reused in every frame: copy <see cref="Context"/> to keep older
/// values.</summary>
public sealed class SystemStateRef(SystemBase system)
{
    public SystemBase CheckedStateRef => system;
    public SystemStateContext Context { get; internal set; }
}

/// <summary>Lets scene objects follow the clock of a match without access to its entities. The sequence completes when
/// this object is destroyed.</summary>
public sealed class SystemStateObservable : SceneBehaviour, IObservable<SystemStateRef>
{
    readonly ReactiveEvent<SystemStateRef> _frames = new();

    public IDisposable Subscribe(IObserver<SystemStateRef> observer) => _frames.Subscribe(observer);

    internal void OnNext(SystemStateRef state) => _frames.Raise(state);

    protected override void OnDestroyed() => _frames.Complete();
}

[RunsIn(WorldKind.Client)]
[InGroup<PresentationGroup>(Last = true)]
public sealed class SystemStateObserverSystem : SystemBase
{
    SystemStateObservable? _observable;
    SystemStateRef _state = null!;

    protected override void OnCreate()
    {
        Require<TickRate>();
        _state = new SystemStateRef(this);
        Enabled = World.TrySingleton(out SceneStageLink scene);
        if (Enabled)
            _observable = scene.Stage.Create(nameof(SystemStateObservable)).Add<SystemStateObservable>();
    }

    protected override void OnDestroy() => _observable?.Object.Destroy();

    protected override void OnUpdate()
    {
        _state.Context = new SystemStateContext(
            World.Name,
            World.Singleton<NetworkTime>(),
            Elapsed,
            DeltaTime,
            World.Singleton<TickRate>().Step
        );
        _observable!.OnNext(_state);
    }
}
