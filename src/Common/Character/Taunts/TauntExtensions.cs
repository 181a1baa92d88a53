using Engine.Animation;

namespace Pexa.Common.Character.Taunts;

/// <summary>Starts taunts and repeats them, in a match, between rounds and in the menus.</summary>
public static class TauntExtensions
{
    static readonly ParameterKey TauntLooping = new("Taunt_Looping_ForMetaOnly");

    /// <summary>Starts a taunt, unless one is playing. A negative id plays the default taunt.</summary>
    public static void PlayTaunt(
        int id,
        ref OverrideAnimationState overrideState,
        ref CharacterTauntData taunt,
        in LocalTransform transform,
        in TauntClipsAnimationsData clips,
        in TauntClipsData taunts,
        NetworkTick now,
        Entity character,
        CommandBuffer commands
    )
    {
        if (taunt.StartTick.IsValid)
            return;
        taunt.StartTick = now;
        taunt.TauntID = id;
        taunt.TauntLooped = taunts.GetTauntLoopState(id);
        overrideState.TauntSlot = clips.GetTauntClipHash(id);
        if (!taunts.TryGetTauntImpactEffect(id, out var effect) || effect.PresetId.IsEmpty)
            return;
        commands.Create(
            effect.At(transform) with
            {
                Target = character,
                AssociatedWithEntity = character,
                Start = now,
            }
        );
    }

    /// <summary>Sets a looped taunt that has reached its end back to the start of its loop.</summary>
    public static void ProcessTaunt(
        World world,
        in ActualSkinData skin,
        ref CharacterTauntData taunt,
        DynamicBuffer<SetAnimationParameter> animator,
        NetworkTick now,
        int tickRate,
        in TauntClipsData taunts,
        uint stateHash,
        bool inGameMenu
    )
    {
        if (!world.Has<AnimatorLayer>(skin.GradeEntity))
            return;
        var layers = world.Buffer<AnimatorLayer>(skin.GradeEntity);
        var (state, time) = GetLayerCurrentStateInfo(0, layers);
        var loops = state == stateHash && taunts.GetTauntLoopState(taunt.TauntID);
        if (inGameMenu)
            animator.SetParameterValue(TauntLooping, loops);
        if (!loops || !(time >= 1))
            return;

        ref var layer = ref layers[0].State;
        if (layer.Destination is not { Id: -1, Time: 0 })
            return;
        var loopStart = taunts.GetTauntLoopPhaseStartTime(taunt.TauntID);
        var duration = taunts.GetTauntDuration(taunt.TauntID);
        layer.Source.Time = duration > 0 ? loopStart / duration : 0;
        taunt.StartTick = now.Add(-TimeExtensions.TicksByRate(loopStart, tickRate));
    }

    /// <summary>Returns the hash of the state that a layer plays, and how many times its length has passed since it
    /// began.</summary>
    public static (uint State, float Time) GetLayerCurrentStateInfo(int layerIndex, DynamicBuffer<AnimatorLayer> layers)
    {
        if ((uint)layerIndex >= (uint)layers.Length)
            return default;
        ref readonly var layer = ref layers[layerIndex];
        var state = layer.State.Source;
        var states = layer.Controller.Layers[layerIndex].States;
        return (uint)state.Id < (uint)states.Length ? (states[state.Id].Hash, state.Time) : default;
    }
}
