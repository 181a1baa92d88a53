/*
 * Keeps looped taunts running and tells the renderer which slots are taunting. Both systems run
 * late in their group and read the animator through TauntAnimator. The first also writes to it: it
 * moves the playback time and the start tick in CharacterTauntData together, so that both describe
 * the same moment of the taunt.
 */
using Engine.Animation;
using Pexa.Common.Animation;
using Pexa.Common.Character;
using Pexa.Common.LocoStateMachine;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>
/// Sends a looped taunt back to the start of its loop when it is about to end, and its sounds as well.
/// </summary>
[InGroup<CharacterRendererUpdateGroup>(Last = true)]
public sealed class TauntPlayingLoopStateUpdateSystem : SystemBase
{
    protected override void OnCreate() => Require<TauntClipsData>();

    protected override void OnUpdate()
    {
        var taunts = World.Singleton<TauntClipsData>();
        var context = World.Singleton<WorldContext>();
        foreach (var row in World.Query<MetaCharacterTag, ActualSkinData, CharacterTauntData>())
        {
            var body = row.Get<ActualSkinData>().GradeEntity;
            if (!World.Has<AnimatorLayer>(body))
                continue;
            ref var taunt = ref row.Get<CharacterTauntData>();
            var isLooping = taunts.GetTauntLoopState(taunt.TauntID) && TauntAnimator.IsTaunting(World, body);
            row.Buffer<SetAnimationParameter>().SetParameterValue(TauntAnimator.Looping, isLooping);

            ref var state = ref TauntAnimator.StateOf(World, body);
            // Time is a share of the taunt, so 1 is its end. A body in transition is left alone.
            if (!isLooping || state.Destination.Id >= 0 || state.Source.Time + context.DT <= 1)
                continue;
            var loopStart = taunts.GetTauntLoopPhaseStartTime(taunt.TauntID);
            state.Source.Time = TauntAnimator.ShareOf(loopStart, taunts.GetTauntDuration(taunt.TauntID));
            // The start tick is set as if the taunt had begun earlier: a loop start of 2 seconds
            // at 30 ticks per second gives 60 ticks before now.
            taunt.StartTick = context.CurrentTick.Add(-(int)(loopStart * context.SimulationTickRate));
        }
    }
}

/// <summary>Reports a taunt as playing exactly while the animator is in it.</summary>
[InGroup<CharacterRendererUpdateGroup>(Last = true)]
public sealed class TauntPlayingStateObserverSystem : RendererObserverSystem
{
    protected override void Report(CharacterRenderer renderer)
    {
        // A slot without a body is reported as not playing.
        for (var slot = 0; slot < World.SingletonBuffer<CharacterData>().Length; slot++)
            renderer.UpdateTauntPlayingState(TauntAnimator.IsTaunting(World, World.BodyOf(World.HeroOf(slot))), slot);
    }
}
