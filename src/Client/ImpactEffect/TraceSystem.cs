/*
 * Turns heroes' state changes and travelled distance into effect requests and ribbon trails.
 * Traces resolves the state names of its table to indices in its constructor. Each frame,
 * TraceSystem looks up a hero's current state there, compares it with the memory kept in _heroes,
 * updates the ribbon through Draw, and then decides whether an effect is due. Requests collect in
 * a command buffer that is played back after the loop. Forget then drops the heroes that the query
 * didn't return in this frame.
 */
using Engine.Content;
using Newtonsoft.Json;
using Pexa.Common.Enums;
using Pexa.Common.ImpactEffects.Authoring;
using Pexa.Common.ImpactEffects.Settings;

namespace Pexa.Client.ImpactEffects;

/// <summary>Effect and ribbon that a hero leaves behind while in a state of the character's state machine.</summary>
public sealed class Trace
{
    public ImpactEffectActionPreset Effect;

    /// <summary>Metres after which the effect is repeated; 0 plays it once, when the state begins.</summary>
    public float Metres;

    /// <summary>Seconds after the effect's sound in which it isn't heard again, so that heroes don't cry at each of many
    /// blows. Effects that have them share this silence.</summary>
    public float Silence;
    public Color? Ribbon;
}

/// <summary>Singleton with the trace of each state, by the state's index. Read from
/// <c>content/traces.json</c>.</summary>
public sealed class Traces : IComponent
{
    const string File = "traces.json";

    /// <summary>
    /// Null for a state that the table doesn't name.
    /// </summary>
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
            // An unknown name stops the loading, because IndexOf's −1 can't serve as an array
            // index.
            if (state < 0)
                throw new ContentException(
                    $"{content.PathOf(File)}: heroes have no state '{name}'.{Nearest.Hint(name, names)}"
                );
            _byState[state] = trace;
        }
    }

    /// <summary>
    /// The cast turns a negative index into a very large number, so one comparison rejects both −1
    /// and an index past the end.
    /// </summary>
    public Trace? Of(int state) => (uint)state < (uint)_byState.Length ? _byState[state] : null;
}

/// <summary>Plays the trace effects of heroes near the camera, and draws their ribbons.</summary>
[InGroup<PresentationGroup>]
[Before<ImpactEffectPresentationSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class TraceSystem : SystemBase
{
    const float VisibleDistance = 32;

    sealed class Hero
    {
        /// <summary>
        /// −1 differs from the index of a real state, so a hero's first frame counts as entering
        /// one.
        /// </summary>
        public int State = -1;
        public NetworkTick Since;
        /// <summary>
        /// Metres since the last effect, with each frame's step counted as at most 1.
        /// </summary>
        public float Gone;
        public double SilentUntil;
        public Vector3 Last;
        public Trail? Ribbon;
        /// <summary>
        /// Value of _frame when the query last returned this hero; Forget compares the two.
        /// </summary>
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
        // Without a camera, distances are measured from the world's origin.
        var eye = scene.Cameras.Count > 0 ? scene.Cameras[0].Position : default;
        using var commands = World.NewCommands();
        foreach (var row in _characters)
        {
            // Last starts at the present position, so the first step is 0 and not the way from the
            // origin.
            if (!_heroes.TryGetValue(row.Entity, out var hero))
                _heroes[row.Entity] = hero = new Hero { Last = row.Get<LocalToWorld>().Position };
            hero.Frame = _frame;
            var transform = row.Get<LocalToWorld>();
            ref readonly var machine = ref row.Get<LocoStateMachineComponent>();
            var trace = traces.Of(machine.CurrentState);
            // The entry tick is compared too, so leaving a state and entering it again between two
            // frames still counts as new.
            var isNew = hero.State != machine.CurrentState || hero.Since != machine.EntryTimeInState;
            hero.State = machine.CurrentState;
            hero.Since = machine.EntryTimeInState;
            var step = Vector3.Distance(transform.Position, hero.Last);
            hero.Last = transform.Position;
            // The cap keeps a teleport from counting as a walk: a jump of 30 metres adds 1.
            // Distance also adds up in states without a trace.
            hero.Gone = isNew && trace is { Metres: 0 } ? 0 : hero.Gone + Math.Min(step, 1);
            Draw(hero, trace, transform.Position, scene);
            // A repeating trace waits for its distance, while one with 0 metres passes only in the
            // frame of entry.
            if (trace == null || (trace.Metres > 0 ? hero.Gone < trace.Metres : !isNew))
                continue;
            // Reset before the checks below, so a distant hero keeps its rhythm and doesn't play
            // an effect as soon as it comes near.
            hero.Gone = 0;
            var isSilent = trace.Silence > 0 && Elapsed < hero.SilentUntil;
            if (
                trace.Effect.PresetId.IsEmpty
                || Vector3.DistanceSquared(eye, transform.Position) > VisibleDistance * VisibleDistance
            )
                continue;
            commands.Create(
                trace.Effect.At(new LocalTransform(transform.Position, transform.Rotation)) with
                {
                    Target = row.Entity,
                    AssociatedWithEntity = row.Entity,
                    Start = World.Singleton<WorldContext>().CurrentTick,
                    SpawnEffectsAsChild = trace.Effect.AsChild,
                    UseBones = trace.Effect.UseBones,
                    Bone = trace.Effect.Bone,
                    IgnoreSound = isSilent,
                }
            );
            // A muted effect doesn't prolong the silence. With Silence 3 and a sound at second 10,
            // an effect at 12 is muted and the limit stays 13.
            if (trace.Silence > 0 && !isSilent)
                hero.SilentUntil = Elapsed + trace.Silence;
        }
        commands.Playback();
        Forget(scene);
    }

    void Draw(Hero hero, Trace? trace, Vector3 position, RenderScene scene)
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
        // A ribbon outlives its state: it stays in the scene and is still advanced, but with
        // emission off. The next state with a ribbon uses it again.
        hero.Ribbon.Emits = trace?.Ribbon != null;
        hero.Ribbon.Advance(position + new Vector3(0, 0.8f, 0), (float)Elapsed);
    }

    void Forget(RenderScene scene)
    {
        _left.Clear();
        foreach (var (entity, hero) in _heroes)
            if (hero.Frame != _frame)
                _left.Add(entity);
        foreach (var entity in _left)
        {
            // The scene holds the trail as well, so it must be removed there together with the
            // hero.
            _heroes.Remove(entity, out var hero);
            if (hero!.Ribbon != null)
                scene.Trails.Remove(hero.Ribbon);
        }
    }

    protected override void OnStopRunning()
    {
        // No hero has been marked with the new number, so Forget drops them all, with their
        // ribbons.
        _frame++;
        if (World.TrySingleton(out RenderSceneLink link))
            Forget(link.Scene);
    }
}
