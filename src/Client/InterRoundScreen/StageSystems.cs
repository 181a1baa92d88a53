/*
 * Runs the moving parts of a stage in the presentation world: its scenery, effect fountains, views
 * placed in the world and the spotlight on the own hero. The systems don't call each other; they
 * share only the world, and each waits in OnCreate for the components it needs. Scenery and
 * spotlight write LocalTransform before TransformGroup, so their new poses count in the same
 * frame. Fountains and views run in the presentation group and read world transforms instead.
 */
using Engine.Animation;
using Engine.Maths;
using Engine.UI;
using Pexa.Common.Base;
using Pexa.Common.ImpactEffects;
using Pexa.Common.ImpactEffects.Systems;
using Pexa.Common.InterRoundScene;

namespace Pexa.Client.InterRoundScreen;

/// <summary>Moves the doors, lamps and cameras of a stage. It uses the time of frames, because a client gets no ticks
/// from its server during the scene.</summary>
[InGroup<SimulationGroup>]
[Before<SetCameraToFixedPositionSystem>]
[Before<TransformGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class StageMotionSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<StageMotion>();
        Require<InterRoundSceneState>();
    }

    protected override void OnUpdate()
    {
        var isPlaying = World.Singleton<InterRoundSceneState>().CurrentPhase == InterRoundSceneState.Phase.Play;
        foreach (var row in Query<StageMotion>())
        {
            ref var motion = ref row.Get<StageMotion>();
            // An animated object ages while its first animator parameter is true, so it needs at
            // least one parameter. Everything else ages only in the Play phase. A stopped object
            // keeps its Age and so holds its pose.
            if (row.Has<AnimatedObject>() ? row.Buffer<AnimatorParameter>()[0].Value.Bool : isPlaying)
                motion.Age += DeltaTime;
            row.Get<LocalTransform>() = motion.Pose;
        }
    }
}

[InGroup<PresentationGroup>]
[Before<ImpactEffectPresentationSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class EffectFountainSystem : SystemBase
{
    /// <summary>
    /// The fixed seed gives the same sequence of offsets in every run.
    /// </summary>
    XorShift _random = new(1);

    protected override void OnCreate()
    {
        Require<EffectFountain>();
        Require<NetworkTime>();
    }

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        foreach (var row in Query<EffectFountain>())
        {
            ref var fountain = ref row.Get<EffectFountain>();
            fountain.Wait -= DeltaTime;
            if (fountain.Wait > 0)
                continue;
            // The wait starts afresh instead of carrying the overshoot over. With Every at 0.5 and
            // Wait at -0.02, the next effect comes 0.5 seconds from now, and a long frame still
            // gives one effect.
            fountain.Wait = fountain.Every;
            var transform = World.WorldTransform(row.Entity);
            var offset = new Vector3(_random.NextFloat(-1, 1), _random.NextFloat(-1, 1), _random.NextFloat(-1, 1));
            ImpactEffectSystem.CreateImpactEffect(
                commands,
                new ImpactEffectCreateRequest
                {
                    Target = row.Entity,
                    Start = World.Singleton<NetworkTime>().ServerTick,
                    EffectPresetId = fountain.Effect,
                    Position = transform.Position + offset * fountain.Scatter,
                    Rotation = transform.Rotation,
                }
            );
        }
        commands.Playback();
    }
}

/// <summary>Creates the UI views that a level places in the world, if the scene has a user interface. Each view is
/// destroyed with its entity.</summary>
[InGroup<PresentationGroup>(First = true)]
[RunsIn(WorldKind.Presentation)]
public sealed class ViewInWorldSystem : SystemBase
{
    Query _wanted = null!;

    protected override void OnCreate()
    {
        Require<SceneStageLink>();
        // The link added in OnUpdate takes an entity out of this query, so each entity is handled
        // once.
        Require(_wanted = Query().All<ViewInWorld>().Absent<ReleaseObjectComponent>(), nameof(ViewInWorld));
    }

    protected override void OnUpdate()
    {
        var stage = World.Singleton<SceneStageLink>().Stage;
        var views = UserInterface.TryOf(stage.Picture)?.Views;
        // Adding a component changes what the query matches, so the loop runs over a copy.
        using var entities = _wanted.Copy();
        foreach (var entity in entities)
        {
            var link = new ReleaseObjectComponent();
            // The link is added even without a user interface; otherwise the entity would be tried
            // again in every frame.
            World.Add(entity, link);
            link.SceneObjectRef = views?.Create(World.Get<ViewInWorld>(entity).View.Text, stage);
            link.SceneObjectRef?.World = World.WorldTransform(entity);
        }
    }
}

/// <summary>Puts a spotlight on the local player's hero while they are on the stage.</summary>
[InGroup<SimulationGroup>]
[Before<TransformGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class OwnHeroSpotlightSystem : SystemBase
{
    Query _spotlights = null!;

    /// <summary>
    /// Disabled spotlights must be included, because OnUpdate switches the light off itself and has
    /// to find it again.
    /// </summary>
    protected override void OnCreate() =>
        Require(_spotlights = Query().All<OwnHeroSpotlight>().IncludeDisabled(), nameof(OwnHeroSpotlight));

    protected override void OnUpdate()
    {
        World.TryGet(World.Query<CloneForInterRoundScene, CharacterLink, OwnedLocally>().First, out CharacterLink own);
        // The light stays until the death is confirmed. A character without IsDead counts as
        // absent.
        var isThere = World.TryGet(own.CharacterEntity, out IsDead dead) && !dead.Confirmed;
        var spotlight = _spotlights.First;
        World.SetActive(spotlight, isThere);
        // Only the position is copied, so the light keeps its own rotation and scale.
        if (isThere)
            World.Get<LocalTransform>(spotlight).Position = World.Get<LocalTransform>(own.CharacterEntity).Position;
    }
}
