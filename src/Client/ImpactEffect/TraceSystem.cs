using Engine.Content;
using Newtonsoft.Json;
using Pexa.Common.Enums;
using Pexa.Common.ImpactEffects.Authoring;
using Pexa.Common.ImpactEffects.Settings;

namespace Pexa.Client.ImpactEffects;

/// <summary>What a hero leaves behind while it is in a state of its machine.</summary>
public sealed class Trace
{
    public ImpactEffectActionPreset Effect;

    /// <summary>The effect comes again each time the hero has gone so far; 0 plays it once, at the start.</summary>
    public float Metres;
    public Color? Ribbon;
}

/// <summary>All traces, by the number of the state. One a world that is seen.</summary>
public sealed class Traces : IComponent
{
    const string File = "traces.json";

    readonly Trace?[] _byState;

    public Traces(ContentFolder content, EffectContent effects, LocoStateMachine machine)
    {
        _byState = new Trace?[machine.States.Length];
        var names = machine.States.Select(state => state.Name.Text).ToList();
        foreach (
            var (name, trace) in new AuthoredJson(effects.Converters).Read<Dictionary<string, Trace>>(content, File)
        )
        {
            var state = names.IndexOf(name);
            if (state < 0)
                throw new ContentException(
                    $"{content.PathOf(File)}: heroes have no state '{name}'.{Nearest.Hint(name, names)}"
                );
            _byState[state] = trace;
        }
    }

    public Trace? Of(int state) => (uint)state < (uint)_byState.Length ? _byState[state] : null;
}

/// <summary>Plays the effects of what heroes do, as far as they are near enough to matter, and draws ribbons behind the fast.</summary>
[InGroup<PresentationGroup>]
[Before<ImpactEffectPresentationSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class TraceSystem : SystemBase
{
    const float SeenWithin = 32;

    sealed class Hero
    {
        public int State = -1;
        public NetworkTick Since;
        public float Gone;
        public Vector3 Last;
        public Trail? Ribbon;
        public int Frame;
    }

    readonly Dictionary<Entity, Hero> _heroes = [];
    readonly List<Entity> _left = [];
    Query _characters = null!;
    int _frame;

    protected override void OnCreate()
    {
        Require<Traces>();
        Require<WorldContext>();
        Require<RenderSceneLink>();
        _characters = Query().All<CharacterTag, LocoStateMachineComponent, LocalToWorld>();
    }

    protected override void OnUpdate()
    {
        _frame++;
        var traces = World.Singleton<Traces>();
        var scene = World.Singleton<RenderSceneLink>().Scene;
        var eye = scene.Cameras.Count > 0 ? scene.Cameras[0].Position : default;
        using var commands = World.NewCommands();
        foreach (var row in _characters)
        {
            if (!_heroes.TryGetValue(row.Entity, out var hero))
                _heroes[row.Entity] = hero = new Hero { Last = row.Get<LocalToWorld>().Position };
            hero.Frame = _frame;
            var place = row.Get<LocalToWorld>();
            ref readonly var machine = ref row.Get<LocoStateMachineComponent>();
            var trace = traces.Of(machine.CurrentState);
            var isNew = hero.State != machine.CurrentState || hero.Since != machine.EntryTimeInState;
            hero.State = machine.CurrentState;
            hero.Since = machine.EntryTimeInState;
            var step = Vector3.Distance(place.Position, hero.Last);
            hero.Last = place.Position;
            hero.Gone = isNew && trace is { Metres: 0 } ? 0 : hero.Gone + Math.Min(step, 1);
            Draw(hero, trace, place.Position, scene);
            if (trace == null || (trace.Metres > 0 ? hero.Gone < trace.Metres : !isNew))
                continue;
            hero.Gone = 0;
            if (trace.Effect.PresetId.IsEmpty || Vector3.DistanceSquared(eye, place.Position) > SeenWithin * SeenWithin)
                continue;
            commands.Create(
                trace.Effect.At(new LocalTransform(place.Position, place.Rotation)) with
                {
                    Target = row.Entity,
                    AssociatedWithEntity = row.Entity,
                    Start = World.Singleton<WorldContext>().CurrentTick,
                    SpawnEffectsAsChild = trace.Effect.AsChild,
                    UseBones = trace.Effect.UseBones,
                    Bone = trace.Effect.Bone,
                }
            );
        }
        commands.Playback();
        Forget(scene);
    }

    void Draw(Hero hero, Trace? trace, Vector3 place, RenderScene scene)
    {
        if (trace?.Ribbon is { } color)
        {
            if (hero.Ribbon == null)
                scene.Trails.Add(hero.Ribbon = new Trail { Width = 0.5f, Life = 0.35f });
            hero.Ribbon.Head = color;
            hero.Ribbon.Tail = color.WithAlpha(0);
        }
        if (hero.Ribbon == null)
            return;
        hero.Ribbon.Emits = trace?.Ribbon != null;
        hero.Ribbon.Advance(place + new Vector3(0, 0.8f, 0), (float)Elapsed);
    }

    void Forget(RenderScene scene)
    {
        _left.Clear();
        foreach (var (entity, hero) in _heroes)
            if (hero.Frame != _frame)
                _left.Add(entity);
        foreach (var entity in _left)
        {
            _heroes.Remove(entity, out var hero);
            if (hero!.Ribbon != null)
                scene.Trails.Remove(hero.Ribbon);
        }
    }

    protected override void OnStopRunning()
    {
        _frame++;
        if (World.TrySingleton(out RenderSceneLink link))
            Forget(link.Scene);
    }
}
