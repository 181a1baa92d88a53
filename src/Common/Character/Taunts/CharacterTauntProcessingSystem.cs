/*
 * Each update takes the simulated characters whose present state enables PlayCustomization and
 * hands their taunt data to TauntExtensions.ProcessTaunt, which compares the playing animator
 * state with TauntState and winds a finished loop back. OnCreate requires both singletons because
 * OnUpdate reads them without a check.
 */
using Engine.Animation;

namespace Pexa.Common.Character.Taunts;

/// <summary>Repeats looped taunts, after the animators have been updated.</summary>
[InGroup<PredictedGroup>]
[After<PredictedAnimationGroup>]
public sealed class CharacterTauntProcessingSystem : SystemBase
{
    static readonly uint TauntState = AnimatorHash.Of("Taunt_General");

    Query _characters = null!;

    protected override void OnCreate()
    {
        Require<TauntClipsData>();
        Require<WorldContext>();
        _characters = Query()
            .Simulated()
            .All<LocoStateMachineComponent, ActualSkinData, CharacterTauntData, AnimatorControllerLayerProxy>();
    }

    protected override void OnUpdate()
    {
        ref readonly var world = ref World.Singleton<WorldContext>();
        ref readonly var taunts = ref World.Singleton<TauntClipsData>();
        // ProcessTaunt writes to its animator buffer only when inGameMenu is true, so default is
        // enough for that argument here.
        foreach (var row in _characters)
            if (row.Get<LocoStateMachineComponent>().IsEnabled(LocoFeatureMask.PlayCustomization))
                TauntExtensions.ProcessTaunt(
                    World,
                    row.Get<ActualSkinData>(),
                    ref row.Get<CharacterTauntData>(),
                    default,
                    world.CurrentTick,
                    world.SimulationTickRate,
                    taunts,
                    TauntState,
                    inGameMenu: false
                );
    }
}
