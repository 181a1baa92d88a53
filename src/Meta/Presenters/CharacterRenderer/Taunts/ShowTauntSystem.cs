/*
 * Starts and stops the taunts of menu heroes by setting parameters of their animators. In a frame,
 * StopTauntSystem runs first, ShowTauntSystem then turns a request into taunt data, animator
 * parameters and an optional effect, and ShowTauntTimeStepSystem sets the playback position. The
 * position travels in a TauntTimeStepComponent on the body, which stays there until the animator
 * heads for the taunt, perhaps frames later. Requests to show a taunt likewise wait until they can
 * be carried out, whereas stop requests are consumed at once.
 */
using Engine.Animation;
using Engine.Maths;
using Engine.Transforms;
using Pexa.Client.Character;
using Pexa.Client.Rendering;
using Pexa.Common.Animation;
using Pexa.Common.Character;
using Pexa.Common.ImpactEffects;
using Pexa.Common.LocoStateMachine;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>Starts the requested taunts. A request waits until its slot has a hero with a body.</summary>
[InGroup<CharacterRendererUpdateGroup>]
[After<CreateMetaCharacterSystem>]
public sealed class ShowTauntSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<TauntClipsData>();
        Require<TauntClipsAnimationsData>();
        Require<ShowTauntRequest>();
    }

    protected override void OnUpdate()
    {
        using var requests = Query<ShowTauntRequest>().Copy();
        foreach (var entity in requests)
        {
            var request = World.Get<ShowTauntRequest>(entity);
            var hero = World.HeroOf(request.Id);
            // A skipped request is not destroyed, so the next update tries it again.
            if (!World.Exists(World.BodyOf(hero)) || IsAboutToChange(request.Id))
                continue;
            Start(hero, request);
            World.Destroy(entity);
        }
    }

    /// <summary>
    /// Whether another hero has been requested for the slot. A taunt that is requested then is meant for that hero,
    /// not for the one who is still shown.
    /// </summary>
    bool IsAboutToChange(int slot)
    {
        foreach (var row in Query<SetCharacterRequest>())
            if (row.Get<SetCharacterRequest>().Id == slot)
                return true;
        return false;
    }

    void Start(Entity hero, in ShowTauntRequest request)
    {
        var taunts = World.Singleton<TauntClipsData>();
        var now = World.Singleton<WorldContext>().CurrentTick;
        ref var taunt = ref World.Get<CharacterTauntData>(hero);
        taunt.StartTick = now;
        taunt.TauntID = request.StanceId;
        taunt.MuteSound = request.MuteSounds;
        World.Get<OverrideAnimationState>(hero).TauntSlot = World
            .Singleton<TauntClipsAnimationsData>()
            .GetTauntClipHash(request.StanceId);
        // The commands are played back at once, so that the hero's earlier sounds are ended before
        // the rest of the start.
        using (var commands = World.NewCommands())
        {
            CharacterTauntCleanupSystem.EndSounds(World, hero, commands);
            commands.Playback();
        }

        var body = World.BodyOf(hero);
        var parameters = World.Buffer<AnimatorParameter>(body);
        parameters.SetValue(TauntAnimator.InGameMenu, true);
        parameters.SetValue(TauntAnimator.Deactivate, false);
        // A body that is already in the taunt state or entering it needs no new activation; one on
        // its way out does.
        parameters.SetValue(TauntAnimator.Activate, !TauntAnimator.HeadsForTaunt(World, body));
        // For example, a start at 1.5 seconds of a 6-second taunt skips a share of 0.25.
        var skipped = TauntAnimator.ShareOf(request.StartTime, taunts.GetTauntDuration(request.StanceId));
        // A share of 0 matters too if the body is already taunting: the animator may stay in the
        // same state, and then only this component sets its time back to the start.
        if (skipped > 0 || TauntAnimator.IsTaunting(World, body))
            World.Add(body, new TauntTimeStepComponent(skipped));

        if (!taunts.TryGetTauntImpactEffect(request.StanceId, out var effect) || effect.PresetId.IsEmpty)
            return;
        // The effect's offset and rotation are relative to the hero, so the hero's transform is
        // applied to them.
        var transform = World
            .Get<LocalTransform>(hero)
            .Apply(new LocalTransform(effect.PositionOffset, Euler.Xyz(effect.Rotation)));
        World.Create(
            new ImpactEffectCreateRequest
            {
                Target = hero,
                Start = now,
                EffectPresetId = effect.PresetId,
                Position = transform.Position,
                Rotation = transform.Rotation,
                Layer = MenuLayer.Index,
            }
        );
    }
}

/// <summary>Moves a taunt to the time at which it was asked to start.</summary>
[InGroup<CharacterRendererUpdateGroup>]
[After<ShowTauntSystem>]
public sealed class ShowTauntTimeStepSystem : SystemBase
{
    protected override void OnCreate() => Require<TauntTimeStepComponent>();

    protected override void OnUpdate()
    {
        using var bodies = Query<TauntTimeStepComponent>().Copy();
        foreach (var body in bodies)
        {
            if (!TauntAnimator.HeadsForTaunt(World, body))
                continue;
            ref var state = ref TauntAnimator.StateOf(World, body);
            // During a transition the taunt is the destination; a destination Id below 0 means
            // that no transition runs, and the taunt is the source.
            ref var taunt = ref state.Destination.Id >= 0 ? ref state.Destination : ref state.Source;
            taunt.Time = World.Get<TauntTimeStepComponent>(body).TimeStep;
            World.Remove<TauntTimeStepComponent>(body);
        }
    }
}

/// <summary>
/// Ends taunts. It runs before <see cref="ShowTauntSystem"/>, so that a taunt plays if one is stopped and another is
/// started in the same frame.
/// </summary>
[InGroup<CharacterRendererUpdateGroup>]
[Before<ShowTauntSystem>]
public sealed class StopTauntSystem : SystemBase
{
    protected override void OnUpdate() => World.Consume<StopTauntRequest>(Stop);

    static void Stop(World world, StopTauntRequest request)
    {
        var hero = world.HeroOf(request.Id);
        if (!world.Exists(hero))
            return;
        world.Get<CharacterTauntData>(hero).StartTick = default;
        if (world.BodyOf(hero) is var body && world.Exists(body))
        {
            var parameters = world.Buffer<AnimatorParameter>(body);
            parameters.SetValue(TauntAnimator.Activate, false);
            // Deactivate is raised only for a body that is in a taunt or entering one; otherwise a
            // stop clears it.
            parameters.SetValue(TauntAnimator.Deactivate, TauntAnimator.HeadsForTaunt(world, body));
        }
    }
}
